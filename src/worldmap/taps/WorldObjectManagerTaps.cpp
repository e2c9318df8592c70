#include "engine/Clock.h"
#include "engine/colliders/Collider.h"
#include "engine/draw/Camera.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "ui/MrvTouchManager.h"
#include "worldmap/characters/CharacterManager.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/objects/WorldObject.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/WorldMapManager.h"

// What a finger means to the thing below it: a tap lets it answer, a long press offers its skins.

using namespace MessageWorldMapUI;

namespace {
template <class T> Ref<T> OwnerOf(const Collider& inCollider)
{
    return inCollider.sceneObject().GetComponentAbove<T>();
}

void OfferSkins(const WorldObject& inObject)
{
    Publish(MessagePlaySkinSelection{.GroupId = inObject.Data()->selection_group_id,
                                     .TargetPosition = inObject.CameraPivotPos()});
}
} // namespace

void WorldObjectManager::OnFirstTouchEvent(Vec2, Ref<Collider> inTouched)
{
    touchElapsedTime = 0;
    longTouchEnable = true;
    _tappedObject = inTouched;
}

void WorldObjectManager::OnLongTapEvent(Vec2, Ref<Collider>)
{
    if (WorldMapManager::Instance->IsSkinSelectionActive() || !longTouchEnable)
        return;
    if (!_tappedObject)
        return Log::Info(" 선택한 오브젝트가 없습니다. ");
    const auto object = OwnerOf<WorldObject>(*_tappedObject);
    if (!object)
        return;
    touchElapsedTime += Clock::Delta();
    if (touchElapsedTime >= GameConfig::LONG_TAP_TIME) {
        SetLongTouchEnable(false);
        if (!object->HasSkins())
            return Log::Info("선택한 오브젝트는 변경할 수 없습니다.");
        return OfferSkins(*object);
    }
    const float shown = touchElapsedTime - PROGRESS_BAR_DELAY_TIME;
    if (const auto touch = TouchUtil::GetTouch0(); touch && shown >= 0 && object->HasSkins())
        Publish(MessageUpdateTouchProgressBarRatio{
            shown / GameConfig::LONG_TAP_TIME,
            WorldMapManager::Instance->uiCamera->ScreenToWorld(touch->position)});
}

void WorldObjectManager::OnTapEvent(Vec2, Ref<Collider> inTouched)
{
    SetLongTouchEnable(false);
    if (!inTouched)
        return Publish(MessageCancelSkinSelection{});
    const auto object = OwnerOf<WorldObject>(*inTouched);
    if (WorldMapManager::Instance->IsSkinSelectionActive()) {
        if (object && object->HasSkins()) {
            object->ClickObject();
            OfferSkins(*object);
        }
    } else if (object && object->MapObjectData()->Interactable) {
        object->ClickObject();
    } else if (const auto character = OwnerOf<CharacterObject>(*inTouched)) {
        WorldMapManager::Instance->ScriptEventManager()->PlayCharacterClickEvent(
            character->characterData().id);
    }
}

void WorldObjectManager::SetLongTouchEnable(bool inIsArmed)
{
    longTouchEnable = inIsArmed;
    if (inIsArmed)
        return;
    _tappedObject = nullptr;
    Publish(MessageUpdateTouchProgressBarRatio{});
}

void WorldObjectManager::PlayScript(const std::string& inScriptName)
{
    WorldMapManager::Instance->ScriptEventManager()->PlayScriptEvent({}, inScriptName, false);
}
