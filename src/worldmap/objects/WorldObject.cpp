/*
 * Puts an object into the town, builds its body from the bundle and plays its animations. The Init
 * that takes the manager must come before SetObject, which keeps the data, registers the object
 * and builds the body; OnMoveCamera makes up for a missing body once the object is in view. Play
 * starts whatever _currentAniId and _currentLayer say. Waiting for an end goes through one slot,
 * OnEndAnimate: a newer request takes it over and the earlier one is told false.
 */
#include "worldmap/objects/WorldObject.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "foundation/iso/IsoTransform.h"
#include "foundation/settings/GameConfig.h"
#include "server/data/statics/Statics.h"
#include "worldmap/animals/LandingPoint.h"
#include "worldmap/animals/StationaryAnimal.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/map/TownAssets.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/WorldMapManager.h"

COMPONENT(WorldObject);
COMPONENT(StructureObject);
COMPONENT(CarpetObject);
COMPONENT(MovableObject);

void WorldObject::Fields(FieldList& f)
{
    f("_detailPositionBody", _detailPositionBody)("_clickBody", _clickBody)("_isoTransform", _isoTransform);
    f("sorting_order", _sortingOrder);
}

int StructureObject::SortingLayer() const
{
    return GameConfig::WORLD_LAYER_STRUCTURE;
}

int CarpetObject::SortingLayer() const
{
    return GameConfig::WORLD_LAYER_CARPET;
}

// ---- Its life

void WorldObject::Init(const std::string& inId)
{
    sceneObject().SetName(_id = inId);
}

void WorldObject::Init(WorldObjectManager& inManager, const std::string& inId, bool inIsBlindOptionEnabled)
{
    _manager = inManager;
    Init(inId);
    _blindOptionEnabled = inIsBlindOptionEnabled;
}

void WorldObject::SetObject(Callback<bool> inCallback, const BaseMapObjectData& inData, int inLayer,
                            std::string inAniId)
{
    using namespace ExtensionMethod;
    // Only the address is kept, so inData has to outlive its use here.
    _data = &inData;
    SetSize({1, 1});
    MissionUIPosition = inData.MissionUIPosition;
    // A layer of -1 becomes 0, which stands for the plain animation name without a suffix.
    _currentLayer = std::max(inLayer, 0);
    _currentAniId = std::move(inAniId);
    // DepthIndex moves the object on the grid, and the body's local position takes the same step
    // back, so the grid place shifts but not the picture.
    _isoTransform->SetPosition(ConvertToIsoPosition(inData.Index + inData.DepthIndex));
    _detailPositionBody->transform().SetLocalPosition(inData.DetailPosition -
                                                      ConvertToWorldPosition(inData.DepthIndex, 0).XY());
    // Also without a body, or it would be made again whenever the camera moves.
    _manager->AddWorldObject(*this);
    BuildObject();
    inCallback(true);
}

void WorldObject::BuildObject()
{
    constexpr const char* BUNDLE = "world_object";
    // Camera moves call this again and again; an existing body is left alone.
    if (_child)
        return;
    if (!(_child = TownAssets::Instantiate(BUNDLE, _data->ResourceName(), _clickBody)))
        return Log::Error(Text::Format("{0} - {1} 에셋번들의 assetbule_url 데이터가 존재하지 않습니다.",
                                       _data->Name, BUNDLE));
    _child->transform().SetLocalPosition({});
    RegisterLandingPoint();
    const auto animals = _child->GetComponentsBelow<StationaryAnimal>();
    const auto animal =
        std::ranges::find_if(animals, [](auto& each) { return each->sceneObject().IsActiveSelf(); });
    _nonFlyingObject = animal == animals.end() ? nullptr : *animal;
    _animator = _child->GetComponent<Animator>();
    ChangeAnimation(_currentAniId, _currentLayer);

    // Has to be filled before CheckArea, which gives these sprites the colour of the remembered
    // state.
    spriteList = _child->GetComponentsBelow<SpriteRenderer>();
    for (const auto& renderer : _child->GetComponentsBelow<Renderer>())
        renderer->SetSortingOrder(SortingLayer());
    CheckArea(_isOpened);
    // Now with the body's offset, which SetObject leaves out.
    MissionUIPosition = _data->MissionUIPosition + _detailPositionBody->transform().LocalPosition();
}

void WorldObject::DestroyObject()
{
    // Only the body goes. The data, animation id and layer stay, and BuildObject applies them to
    // the next one.
    spriteList.clear();
    if (_child)
        _child->DestroyNow();
}

void WorldObject::Dispose()
{
    UnregisterLandingPoint();
    _manager->RemoveWorldObject(*this);
}

void WorldObject::RegisterLandingPoint()
{
    if (!_data || _data->IsIgnoreLandingPoint || !_child)
        return;
    landingPoints = _child->GetComponentsBelow<LandingPoint>();
    if (!landingPoints.empty())
        WorldMapManager::Instance->landingPointManager().Register(landingPoints);
}

void WorldObject::UnregisterLandingPoint()
{
    if (!landingPoints.empty())
        WorldMapManager::Instance->landingPointManager().Unregister(landingPoints);
}

void WorldObject::OnShow()
{
    if (_animator)
        ChangeAnimation(_currentAniId, _currentLayer);
    CheckArea(_isOpened);
}

// ---- Animations

std::string WorldObject::ConvertAnimationId(const std::string& inId, int inLayer)
{
    // "open" stays "open" for layer 0 and becomes "open_2" for layer 2.
    return inLayer < 1 ? inId : Text::Format("{0}_{1}", inId, inLayer);
}

// Whoever waited for the animation before is told last that it gave way: his callback may start yet another
// one.
void WorldObject::ChangeAnimation(std::string inAniId, int inLayer, Callback<bool> inCallback)
{
    // Pause before the first check: if the animator didn't report the new state yet, CheckEnd
    // would take the animation for finished.
    constexpr float FIRST_LOOK = 0.033f;
    const auto earlier = std::exchange(OnEndAnimate, std::move(inCallback));
    _currentAniId = std::move(inAniId);
    _currentLayer = inLayer;
    Play();
    // Comes before any new wait, so that the delayed call, the check or the fade of the earlier
    // request can't end this one.
    StopWaiting();
    if (!_animator)
        SkipAnimated();
    else if (OnEndAnimate)
        _waitStart = DelayedCall::Instance().Call(FIRST_LOOK, {this, &WorldObject::WaitForEnd});
    earlier(false);
}

void WorldObject::ChangeAnimation(std::string inAniId, int inLayer)
{
    _currentAniId = std::move(inAniId);
    _currentLayer = inLayer;
    // Looked up without the layer: "open" in layer 2 plays "open_2" but blocks the cells of
    // "open". An animation with no entry uses those of ANIM_IDLE, and with neither the list of
    // blocked cells is empty.
    const auto* cells = _data->Areas.Find(_currentAniId);
    if (!cells)
        cells = _data->Areas.Find(std::string_view(ANIM_IDLE));
    _manager->ChangeBlockedCells(*this, cells ? *cells : std::span<const TileIndexer>());
    Play();
}

void WorldObject::AnimatedRemove(std::string inAniId, Callback<bool> inCallback)
{
    if (!_animator)
        return inCallback(true);
    const auto earlier = std::exchange(OnEndAnimate, std::move(inCallback));
    _currentAniId = std::move(inAniId);
    Play();
    // The same test that Play makes; a thing without this animation fades away instead.
    if (_animator->HasState(ConvertAnimationId(_currentAniId, _currentLayer)))
        WaitForEnd();
    else
        FadeOut();
    earlier(false);
}

void WorldObject::Play()
{
    if (!_animator)
        return;
    const std::string state = ConvertAnimationId(_currentAniId, _currentLayer);
    // The state that ran before isn't replaced, though _currentAniId already holds the new id.
    if (!_animator->HasState(state))
        return Log::Info(Text::Format(
            "<color=#FFFF00>[ANIMATION_ERROR][{0}] 오브젝트에 [{1}] 애니메이션이 없습니다.</color>",
            _data->ResourceName(), state));
    // Off and on again, so that its dust and sparks begin anew as well.
    const bool isSeen = _animator->IsActiveAndEnabled();
    if (isSeen)
        _child->SetActive(false);
    _animator->Play(state);
    if (isSeen)
        _child->SetActive(true);
}

void WorldObject::WaitForEnd()
{
    // Clears an earlier wait first, so that CheckEnd isn't registered twice.
    StopWaiting();
    WorldMapManager::Instance->Updater.Add(this, &WorldObject::CheckEnd);
}

void WorldObject::StopWaiting()
{
    _waitStart.Stop();
    WorldMapManager::Instance->Updater.Remove(this, &WorldObject::CheckEnd);
    // The thing stays after all, or begins to fade anew.
    if (_fade.IsRunning())
        SetAlpha(1);
    _fade.Kill();
}

void WorldObject::CheckEnd(float)
{
    // A disabled animator or a changed state counts as the end too, so a wait doesn't hang when
    // the object is switched off.
    if (AnimatorIsPlaying(ConvertAnimationId(_currentAniId, _currentLayer)))
        return;
    // Taken out first, as a wait that SkipAnimated might set off would otherwise be removed along
    // with it.
    WorldMapManager::Instance->Updater.Remove(this, &WorldObject::CheckEnd);
    SkipAnimated();
}

bool WorldObject::AnimatorIsPlaying(std::string_view inState) const
{
    return _animator && _animator->IsActiveAndEnabled() && _animator->StateName() == inState &&
           _animator->StateTime() < 1;
}

void WorldObject::FadeOut()
{
    StopWaiting();
    // With no sprites there is nothing to fade, and the end comes at once.
    if (spriteList.empty())
        return SkipAnimated();
    _fade = Tween::Number(*this, 1, 0, 1, {this, &WorldObject::SetAlpha})
                .OnComplete(this, &WorldObject::SkipAnimated);
}

void WorldObject::SetAlpha(float inAlpha)
{
    for (const auto& sprite : spriteList)
        sprite->SetAlpha(inAlpha);
}

void WorldObject::ForceMove(Vec3 inPosition, std::string inAniId, float inSeconds, Callback<> inCallback)
{
    const auto slide = [this, from = Position(), inPosition](float inPart) {
        _isoTransform->SetPosition(Lerp(from, inPosition, inPart));
    };
    moveTween = Tween::Number(*this, 0, 1, inSeconds, {this, slide}).OnComplete(std::move(inCallback));
    // Sets the blocked cells for the new animation at once, while the slide is still under way;
    // inCallback waits for the slide, not for the animation.
    ChangeAnimation(std::move(inAniId), _currentLayer);
}

// ---- Where and what it is

const ServerStatics::WorldStructure* WorldObject::Data() const
{
    return Statics::Instance().world_structure.Find(_id);
}

void WorldObject::SetSize(Vec2 inCells)
{
    _isoTransform->SetSize(ExtensionMethod::ConvertToIsoPosition(_size = inCells));
}

Vec3 WorldObject::Position() const
{
    return _isoTransform->Position();
}

void WorldObject::CheckArea(bool inIsOpen)
{
    constexpr Color CLOSED{0.5f, 0.5f, 0.5f, 1};
    // Remembered even without the blind option and before there are sprites, because BuildObject
    // and OnShow apply it later.
    _isOpened = inIsOpen;
    if (_blindOptionEnabled)
        for (const auto& sprite : spriteList)
            sprite->SetColor(inIsOpen ? Color() : CLOSED);
}

bool WorldObject::IsInView() const
{
    // Needs _data; OnMoveCamera and CheckDirectBuild test it first.
    const Rect box = Matrix{.at = _clickBody->transform().Position()}.Around(_data->Edge);
    return Overlap(box, WorldCameraController::Instance()->CameraRect(1));
}

void WorldObject::OnMoveCamera(Vec3 inPosition)
{
    if (!_data)
        return;
    // Out of view the object is switched off but keeps its body, so coming back needs no new one.
    sceneObject().SetActive(IsInView());
    CheckDirectBuild(inPosition);
}

void WorldObject::CheckDirectBuild(Vec3)
{
    if (_data && IsInView())
        BuildObject();
}

void WorldObject::DrawGLLine() const
{
    if (!_blocked.empty())
        Publish(MessageDrawBlockedCells{*this, {1, 0, 0, 1}});
}
