/*
 * Runs the small scenes of the town: those asked for by name, by a click on a character, and those
 * the characters begin by themselves. PlayScriptEvent is the way in for all but the PCs' idle
 * script, which has its own ScriptEvent outside _scenes. The PCs alternate between that script and
 * a scene at an object or action point, with _pcEventType saying whose turn it is. Updater drives
 * it all every frame, and starts new scenes only between StartIdleEvent and StopIdleEvent.
 */
#include "story/scenes/WorldMapScriptEventManager.h"
#include "base/Random.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/lifetimes/WaitForSignal.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "story/kinds/InTown.h"
#include "story/script/BaseScriptEventData.h"
#include "story/script/MRVLuaState.h"
#include "ui/PopupManager.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"

COMPONENT(WorldMapScriptEventManager);

namespace {
constexpr const char *CHARCTER_PC = "PC", *CHARCTER_NPC = "NPC", *PC_IDLE_SCRIPT = "pc_idle_script";

// The default holds when the services have no value for the key.
float Setting(const char* inKey, float inDefault)
{
    const auto value = Services.SystemValue(inKey);
    return value ? ExtensionMethod::FloatValue(*value) : inDefault;
}

// Requires that the row exists; the callers make sure through IsUsableCharacter first.
const ServerStatics::Character& RowOf(const std::string& inUsableId)
{
    return *Statics::Instance().character.Find(inUsableId);
}

// Names each actor once, however many events of the scene use it.
std::vector<std::string> CastOf(const ScriptEvent& inScene)
{
    std::vector<std::string> cast;
    for (const auto& [id, event] : inScene.PlayDataList())
        if (const auto acting = dynamic_cast<const I_HasActor*>(event.get()))
            Lists::AddOnce(cast, acting->ActorName);
    return cast;
}

bool CanAct(const std::string& inId)
{
    const auto actor = InTown::Actor(inId);
    return actor && !actor->fixedStatus && actor->IsActiveAndEnabled();
}
} // namespace

void WorldMapScriptEventManager::OnStart()
{
    _idleMotionCamreaRangeRatio =
        Setting("world_idle_motion_camera_range_ratio", _idleMotionCamreaRangeRatio);
    WorldMapManager::Instance->Updater.Add(this, &WorldMapScriptEventManager::Updater);
}

Routine WorldMapScriptEventManager::StartEnteranceEvent()
{
    // If the scene can't be played, PlayScriptEvent calls back at once with false, which signals
    // too, so the wait ends either way.
    if (HasEnteranceEvent(EEnteranceEvent::FIRST_ENTERANCE)) {
        // The scene may outlive this step.
        const auto isOver = std::make_shared<WaitForSignal>();
        PlayScriptEvent({this, [isOver](bool) { isOver->Signal(); }}, "first_enterance", true);
        co_await isOver->Wait();
    }
    ClearAllEnteranceEvents();
}

// ---- Scenes

bool WorldMapScriptEventManager::PlayScriptEvent(Callback<bool> inCallback, const std::string& inScriptName,
                                                 bool inOverwrite)
{
    // A script that failed to load is remembered and not read again until StartIdleEvent clears
    // the list. Updater would otherwise try it anew every frame.
    const auto scene =
        Lists::Has(_unplayableScripts, inScriptName) ? nullptr : LoadEventFromPackage(inScriptName);
    if (!scene)
        Lists::AddOnce(_unplayableScripts, inScriptName);
    const auto cast = scene ? CastOf(*scene) : std::vector<std::string>();
    const auto isTheSame = [&](auto& inOther) { return inOther.ScriptEvent->ScriptName() == inScriptName; };
    // The whole cast must be able to act, or nothing starts. Without inOverwrite, a scene that
    // already plays under this name also refuses the new one.
    if (!scene || !std::ranges::all_of(cast, CanAct) ||
        (!inOverwrite && std::ranges::any_of(_scenes, isTheSame))) {
        inCallback(false);
        return false;
    }
    // Has to come before the new scene is listed, because it stops every listed scene that shares
    // an actor with the cast.
    StopCharacterPlayingEventScripts(cast);
    _scenes.push_back({scene, cast});
    // Holds only the scene's address, to find its entry, and not a share in it. The entry goes
    // before inCallback runs, so the callback may start the next scene without finding this one in
    // its way.
    const auto ended = [=, this, id = scene.get()](bool inIsComplete) {
        _pcEventType = EPCEventType::IDLE;
        std::erase_if(_scenes, [=](auto& inScene) { return inScene.ScriptEvent.get() == id; });
        inCallback(inIsComplete);
    };
    scene->StartEvent({this, ended});
    return true;
}

void WorldMapScriptEventManager::PlayCharacterClickEvent(const std::string& inCharacterId)
{
    if (IsUsableCharacter(inCharacterId))
        PlayScriptEvent({}, RowOf(inCharacterId).RandomClickScriptName(), false);
}

std::shared_ptr<ScriptEvent> WorldMapScriptEventManager::LoadEventFromPackage(const std::string& inScriptName)
{
    if (inScriptName.empty())
        return nullptr;
    const auto scene = std::make_shared<ScriptEvent>(MRVLuaStateManager::Instance().Script(), inScriptName);
    // A script without events counts as one that can't be played.
    return scene->PlayDataList().empty() ? nullptr : scene;
}

// Knows only the scenes in _scenes; the PCs' idle script doesn't count as one.
bool WorldMapScriptEventManager::HasCharacterPlayingEventScirpt(const std::string& inCharacterId) const
{
    return std::ranges::any_of(
        _scenes, [&](auto& inScene) { return Lists::Has(inScene.CharacterIdSet, inCharacterId); });
}

// A scene that ends leaves the list, so all that may end one walks a copy.
void WorldMapScriptEventManager::StopCharacterPlayingEventScirpt(const std::string& inCharacterId)
{
    for (const auto& [scene, cast] : std::vector(_scenes))
        if (Lists::Has(cast, inCharacterId))
            scene->Stop();
}

void WorldMapScriptEventManager::StopCharacterPlayingEventScripts(
    const std::vector<std::string>& inCharacterIds)
{
    for (const std::string& id : inCharacterIds) {
        // Scenes first, then the actor itself, which may be busy without any scene.
        StopCharacterPlayingEventScirpt(id);
        if (const auto actor = InTown::Actor(id))
            actor->Stop();
    }
}

void WorldMapScriptEventManager::StopAllScriptEvents()
{
    for (const auto& [scene, cast] : std::vector(_scenes))
        scene->Stop();
    _scenes.clear();
}

void WorldMapScriptEventManager::Clear()
{
    _pcIdleScriptEvent.Clear();
    _scenes.clear();
    _interactableObjectList.clear();
}

// ---- The town's own life

void WorldMapScriptEventManager::StartIdleEvent()
{
    _pcNameList.clear();
    _npcNameList.clear();
    for (const auto& [id, record] : ServerModel::Instance().character_set)
        if (IsUsableCharacter(id) && RowOf(id).type == CHARCTER_PC)
            _pcNameList.push_back(id);
        else if (IsUsableCharacter(id) && RowOf(id).type == CHARCTER_NPC)
            _npcNameList.push_back(id);
    // The PCs use objects and action points only when all of them are there. With three PC rows
    // and two usable characters this is false, and UpdatePCAnimation returns at once.
    _pcInteractable =
        _pcNameList.size() ==
        Statics::Instance().character.All([](auto& inRow) { return inRow.type == CHARCTER_PC; }).size();
    _interactableObjectList.clear();
    for (const auto& [id, object] : InTown::Objects().ObjectList())
        if (object->sceneObject().IsActiveSelf() && object->Opened() &&
            object->CheckPlayingInterableAnimation())
            _interactableObjectList.push_back(object);
    // Scripts that couldn't be played get another chance.
    _unplayableScripts.clear();
    // A pause that has gone on during a stage or a mission would be over: they would speak while the player
    // is shown what is new.
    _pcIdleScriptEvent.ResetData();
    _isUsable = true;
    _pcEventType = EPCEventType::IDLE;
}

// The PCs' idle script isn't stopped, but Updater no longer advances it; StartIdleEvent resets it.
void WorldMapScriptEventManager::StopIdleEvent()
{
    _isUsable = false;
    StopAllScriptEvents();
}

// A PC needs no idle script of its own, any other character does. Both must be visible, not fixed,
// and have an actor in the town.
bool WorldMapScriptEventManager::IsUsableCharacter(const std::string& inCharacterId)
{
    const auto* row = Statics::Instance().character.Find(inCharacterId);
    const auto* record = ServerModel::Instance().character_set.Find(inCharacterId);
    return row && (row->type == CHARCTER_PC || !row->IsIdleScriptNull()) && record && record->Visible &&
           !record->Fixed && InTown::Actor(inCharacterId);
}

bool WorldMapScriptEventManager::IsUsableCharacterType(const std::vector<std::string>& inCharacterIds)
{
    return std::ranges::any_of(inCharacterIds, IsUsableCharacter);
}

void WorldMapScriptEventManager::Updater(float inDeltaTime)
{
    const bool isCalm = _isUsable && PopupManager::Instance().hasNoPopup() &&
                        !WorldMapManager::Instance->IsSkinSelectionActive();
    _calmSeconds = isCalm ? _calmSeconds + inDeltaTime : 0;
    // An update may end a scene, which erases it from _scenes, or start another. The copied
    // pointers keep the walk valid and each scene alive until all have been updated.
    for (const auto& [scene, cast] : _scenes)
        _updatedScenes.push_back(scene);
    for (const auto& scene : _updatedScenes)
        scene->Update();
    _updatedScenes.clear();
    // Scenes that were asked for are updated above even while the town's own life is off.
    if (!_isUsable)
        return;
    if (_pcEventType == EPCEventType::INTERACTION)
        UpdatePCAnimation();
    else
        UpdatePCIdleEvent();
    UpdateNPCAnimation();
}

// Advances the idle script, or starts it when it isn't playing. Its end hands the turn to
// INTERACTION; the end of any scene in PlayScriptEvent sets it back to IDLE. If the script can't
// be played, the turn passes on directly.
void WorldMapScriptEventManager::UpdatePCIdleEvent()
{
    if (_pcIdleScriptEvent.PlayingEvent())
        return _pcIdleScriptEvent.Update();
    if (Lists::Has(_unplayableScripts, PC_IDLE_SCRIPT)) {
        _pcEventType = EPCEventType::INTERACTION;
        return;
    }
    _pcEventType = EPCEventType::IDLE;
    _pcIdleScriptEvent.Clear();
    _pcIdleScriptEvent.SetScript(MRVLuaStateManager::Instance().Script(), PC_IDLE_SCRIPT);
    if (_pcIdleScriptEvent.PlayDataList().empty())
        Lists::AddOnce(_unplayableScripts, PC_IDLE_SCRIPT);
    _pcIdleScriptEvent.StartEvent({this, [this](bool) { _pcEventType = EPCEventType::INTERACTION; }});
}

bool WorldMapScriptEventManager::UpdatePCAnimation()
{
    // A PC who is in a scene keeps all the others from starting one.
    if (!_pcInteractable ||
        std::ranges::any_of(_pcNameList, [this](auto& inId) { return HasCharacterPlayingEventScirpt(inId); }))
        return false;
    const Rect middle = InTown::Camera().CameraRect(_idleMotionCamreaRangeRatio);
    std::vector<std::string> atObjects;
    for (const auto& object : _interactableObjectList)
        if (object && object->sceneObject().IsActiveSelf() &&
            object->GetTargetCharacterType() == BaseMapObjectData::ECharacterType::PC &&
            middle.Contains(object->transform().Position().XY()))
            atObjects.push_back(object->GetCurrentScriptName());
    auto atPoints = WorldMapUserFlagDataManager::Instance().GetEnableActionPointScriptNames(middle);
    // The place used last is left out, so that it isn't chosen twice running. If it was the only
    // one, both lists are now empty: the name is forgotten, the idle script takes a turn, and the
    // place is free again after that.
    for (auto* names : {&atObjects, &atPoints})
        if (const auto last = std::ranges::find(*names, _prevPCScriptName); last != names->end())
            names->erase(last);
    if (atObjects.empty() && atPoints.empty()) {
        _prevPCScriptName.clear();
        UpdatePCIdleEvent();
        return false;
    }
    // One kind is taken when the other has nothing to offer. With both present and the default
    // weights 3 and 7, a number between 0 and 10 is drawn, and below 3 an object wins, about three
    // times in ten.
    const bool goesToObject =
        atPoints.empty() ||
        (!atObjects.empty() &&
         Random::Float(0, interactionPointWeight() + actionPointWeight()) < interactionPointWeight());
    const auto& names = goesToObject ? atObjects : atPoints;
    // Stored even if the scene then fails to start: the turn stays with INTERACTION, and the next
    // frame tries a different place.
    _prevPCScriptName = names[Random::Int(0, int(names.size()))];
    return PlayScriptEvent({}, _prevPCScriptName, true);
}

bool WorldMapScriptEventManager::UpdateNPCAnimation()
{
    const Rect view = InTown::Camera().CameraRect(1.1f);
    // Stops at the first NPC whose scene starts, so at most one begins per frame. Those who are
    // already in a scene, no longer usable or out of view are passed over.
    return std::ranges::any_of(_npcNameList, [&](const std::string& inId) {
        return !HasCharacterPlayingEventScirpt(inId) && IsUsableCharacter(inId) &&
               view.Contains(InTown::Actor(inId)->transform().Position().XY()) &&
               PlayScriptEvent({}, RowOf(inId).idle_script_names, true);
    });
}

// Read at each draw, unlike the camera range, which OnStart reads once.
float WorldMapScriptEventManager::interactionPointWeight()
{
    return Setting("interaction_point_weight", 3);
}

float WorldMapScriptEventManager::actionPointWeight()
{
    return Setting("action_point_weight", 7);
}
