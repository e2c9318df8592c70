#include "worldmap/characters/CharacterObject.h"
#include "base/Random.h"
#include "engine/motion/Figure.h"
#include "server/data/records/World.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/characters/CharacterManager.h"
#include "worldmap/characters/PathRequestManager.h"
#include "worldmap/map/WorldGrid.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/WorldMapManager.h"

COMPONENT(CharacterObject);

using enum ECharacterDirection;

namespace {
constexpr int FOR_EVER = -1;
constexpr std::string_view BACK = "_back";
constexpr float USUAL_SPEED = 300;
/// Nobody is waited for while he walks where nobody sees him.
constexpr float SPEED_OUT_OF_SIGHT = 10000, SIGHT = 1.3f;

bool IsSamePlace(Vec3 inA, Vec3 inB)
{
    return (inA - inB).Length() < 1e-5f;
}

/// Tells whoever waits that something else takes the place of what he asked for. He may ask for something new
/// at once: that gives way as well, and he is told again.
void Refuse(Callback<bool>& ioPending)
{
    while (ioPending)
        std::exchange(ioPending, {})(false);
}
} // namespace

void CharacterObject::Fields(FieldList& f)
{
    f("characterSpine", characterSpine)("type", type)("_animationBasicSpeed", _animationBasicSpeed);
    f("_autoMotionIdleList", _autoMotionIdleList)("_fxList", _fxList)("_isoTransform", _isoTransform);
}

void CharacterObject::Init(Ref<CharacterManager> inManager, const ServerStatics::Character& inData)
{
    _manager = inManager;
    _characterData = inData;
    if (type == ECharacterType::None)
        TextForm<ECharacterType>::Read(inData.type, type);
    characterSpine->SetAutomatic(false);
    characterSpine->Completed.Add(this, &CharacterObject::OnAnimationComplete);
    WorldMapManager::Instance->Updater.Add(this, &CharacterObject::Updater);
}

void CharacterObject::Updater(float inDeltaTime)
{
    if (const float step = inDeltaTime / ALPHA_FADE_TIME; _curAlpha != _alpha)
        SetCurrentAlpha(std::clamp(_alpha, _curAlpha - step, _curAlpha + step));
    if (IsWalking())
        UpdatePath(inDeltaTime);
    if (sceneObject().IsActive())
        characterSpine->Advance(inDeltaTime);
}

Vec2 CharacterObject::balloonPosition() const
{
    return characterSpine->BonePosition(TEXT_BALLOON_KEY).XY();
}

void CharacterObject::SetActive(bool inIsActive)
{
    if (!inIsActive)
        Stop();
    sceneObject().SetActive(inIsActive);
    _manager->SaveCharacterList();
}

void CharacterObject::SetCurrentAlpha(float inAlpha)
{
    _curAlpha = inAlpha;
    characterSpine->SetColor({1, 1, 1, std::clamp(inAlpha, 0.f, 1.f)});
}

// ---- Motions

void CharacterObject::PlaySpineAnimation(std::string inAnimName, int inLoopCount,
                                         Callback<bool> inCompleteCallback, bool inRestart)
{
    Refuse(_completeAnimationCallback);
    _loopCount = inLoopCount;
    _currentLoopCount = 0;

    std::string name = inAnimName.empty() ? _prevAnimationName : inAnimName;
    if (!characterSpine->HasAnimation(name))
        name = Text::Replace(name, BACK, "");
    if (!characterSpine->HasAnimation(name))
        return inCompleteCallback(false);

    _completeAnimationCallback = std::move(inCompleteCallback);
    const bool runsOn =
        !inRestart && _prevAnimationName == inAnimName && characterSpine->AnimationName() == name;
    const float elapsed = characterSpine->AnimationTime();
    characterSpine->SetAnimation(name, inLoopCount != 1);
    if (runsOn)
        characterSpine->SetAnimationTime(elapsed);
    PlayFx(name);
}

void CharacterObject::PlaySpineAnimationWithDirection(std::string inAnimName, int inLoopCount,
                                                      ECharacterDirection inDirection,
                                                      Callback<bool> inCompleteCallback, bool inRestart)
{
    if (inDirection != NONE)
        currentDirection = inDirection;
    if (currentDirection >= TOP && currentDirection <= TOP_RIGHT)
        inAnimName += BACK;
    PlaySpineAnimation(inAnimName, inLoopCount, std::move(inCompleteCallback), inRestart);
    _prevAnimationName = inAnimName;
    TurnTo(inDirection);
}

void CharacterObject::OnAnimationComplete(const std::string& inAnimName)
{
    ++_currentLoopCount;
    if (_loopCount >= 1 && _currentLoopCount >= _loopCount) {
        // Whose scene was cut short is told nothing more, and would stand in his last pose.
        return _completeAnimationCallback ? std::exchange(_completeAnimationCallback, {})(true) : Rest();
    }
    if (_currentLoopCount == _loopCount - 1)
        characterSpine->SetAnimation(inAnimName, false);
    PlayFx(inAnimName);
}

void CharacterObject::PlayFx(const std::string& inAnimName)
{
    StopAllFx();
    if (const auto effect = std::ranges::find(_fxList, inAnimName, &Effect::name); effect != _fxList.end())
        effect->gameObject->SetActive(true);
}

void CharacterObject::StopAllFx()
{
    for (const Effect& effect : _fxList)
        effect.gameObject->SetActive(false);
}

std::string CharacterObject::GetRandomIdleAnimationName() const
{
    return _autoMotionIdleList.at(Random::Int(0, int(_autoMotionIdleList.size())));
}

void CharacterObject::Rest()
{
    characterSpine->SetTimeScale(1);
    PlaySpineAnimation(GetRandomIdleAnimationName(), FOR_EVER);
}

// Everybody is drawn looking to the left.
bool CharacterObject::TurnTo(ECharacterDirection inDirection, Callback<> inCompleteCallback)
{
    if (inDirection != NONE) {
        Vec3 scale = characterSpine->transform().LocalScale();
        scale.x = std::copysign(scale.x, int(inDirection) % 10 == int(RIGHT) ? -1.f : 1.f);
        characterSpine->transform().SetLocalScale(scale);
        if (inCompleteCallback)
            currentDirection = inDirection;
    }
    inCompleteCallback();
    return true;
}

ECharacterDirection CharacterObject::GetDiffDirection(Vec3 inTarget) const
{
    const WorldGrid& grid = WorldMapManager::Instance->ObjectManager()->Grid();
    const GridNode *from = grid.NodeFromWorldPoint(_isoTransform->Position()),
                   *to = grid.NodeFromWorldPoint(inTarget);
    if (!from || !to)
        return BOTTOM_LEFT;
    // In whole cells, so that straight up and straight across are exactly that.
    const int x = to->gridX - from->gridX, y = to->gridY - from->gridY;
    const ECharacterDirection across = x == y ? NONE : x < y ? LEFT : RIGHT;
    const ECharacterDirection upright = x + y == 0 ? NONE : x + y < 0 ? BOTTOM : TOP;
    return ECharacterDirection(
        EDirectionUtil::GetNewCharacterDirection(int(currentDirection), int(across) + int(upright)));
}

// ---- Ways

void CharacterObject::FindPathAndMoveTo(std::vector<Vec3> inDest, const std::string& inAnimName,
                                        float inDelay, float inMovingSpeed, Callback<Vec3> inStepCallback,
                                        Callback<bool> inCompleteCallback)
{
    characterSpine->SetTimeScale(1);
    Refuse(_pathFindingCompleteCallback);
    if (IsWalking())
        OnCompleteCallback();
    ++_currentPathFinderId;

    Vec3 from = _isoTransform->Position();
    while (!inDest.empty() && IsSamePlace(inDest.front(), from))
        inDest.erase(inDest.begin());
    if (inDest.empty())
        return inCompleteCallback(false);

    _pathFindingStepCallback = std::move(inStepCallback);
    _pathFindingCompleteCallback = std::move(inCompleteCallback);
    _alonePath = {
        .speed = inMovingSpeed > 0 ? inMovingSpeed : USUAL_SPEED, .delay = inDelay, .animName = inAnimName};
    _request = {};
    _request.sumWaypoints.resize(inDest.size());
    for (int leg = 0; const Vec3 to : inDest)
        PathRequestManager::Instance().RequestPath({.id = _currentPathFinderId,
                                                    .index = leg++,
                                                    .pathStart = std::exchange(from, to),
                                                    .pathEnd = to,
                                                    .callback = {this, &CharacterObject::OnPathFound}});
}

void CharacterObject::OnPathFound(int inId, int inIndex, const std::vector<Vec3>& inWaypoints,
                                  bool inIsSuccess)
{
    if (inId != _currentPathFinderId)
        return;
    if (!inIsSuccess) {
        characterSpine->SetTimeScale(1);
        return std::exchange(_pathFindingCompleteCallback, {})(false);
    }
    _request.sumWaypoints[inIndex] = inWaypoints;
    if (++_request.wayProcCount < _request.sumWaypoints.size())
        return;
    for (const auto& leg : _request.sumWaypoints)
        for (const Vec3 point : leg)
            if (!IsWalking() || !IsSamePlace(point, _alonePath.pathList.back()))
                _alonePath.pathList.push_back(point);
    OnStepCallback();
}

// A leg of the path begins.
void CharacterObject::OnStepCallback()
{
    const Vec3 point = _alonePath.pathList[_alonePath.index];
    PlaySpineAnimationWithDirection(_alonePath.animName, FOR_EVER, GetDiffDirection(point), {}, false);
    if (!IsWalking())
        return;
    characterSpine->SetTimeScale(_alonePath.speed / _animationBasicSpeed);
    std::exchange(_pathFindingStepCallback, {})(point);
}

void CharacterObject::UpdatePath(float inDeltaTime)
{
    if (_alonePath.delay > 0 && (_alonePath.delay -= inDeltaTime) > 0)
        return;
    const bool isInSight =
        WorldCameraController::Instance()->CameraRect(SIGHT).Contains(transform().Position().XY());
    const float stride = (isInSight ? _alonePath.speed : SPEED_OUT_OF_SIGHT) * inDeltaTime;
    const Vec3 from = _isoTransform->Position();
    const Vec3 to = _alonePath.pathList[_alonePath.index] + Vec3(0, _isoTransform->Size().y / 2);
    if (const float left = (to - from).Length(); stride < left)
        return _isoTransform->SetPosition(Lerp(from, to, stride / left));

    _isoTransform->SetPosition(to);
    if (++_alonePath.index < _alonePath.pathList.size())
        OnStepCallback();
    else
        OnCompleteCallback();
}

void CharacterObject::OnCompleteCallback()
{
    const auto callback = std::exchange(_pathFindingCompleteCallback, {});
    _alonePath = {};
    Rest();
    callback(true);
}

void CharacterObject::Stop()
{
    ++_currentPathFinderId;
    if (IsWalking())
        OnCompleteCallback();
    // Whoever was just told of the end may have asked for another walk, which ends as well.
    for (; _pathFindingCompleteCallback; std::exchange(_pathFindingCompleteCallback, {})(false))
        ++_currentPathFinderId;
    Rest();
    StopAllFx();
}

void CharacterObject::ForceMove(Vec3 inPos, const std::string& inAnimName, float inSeconds,
                                Callback<> inOnComplete)
{
    const Vec3 from = _isoTransform->Position();
    PlaySpineAnimationWithDirection(inAnimName, FOR_EVER, GetDiffDirection(inPos));
    if (inSeconds <= 0) {
        SetTo(inPos, inOnComplete);
        return;
    }
    const auto move = [=, this](float inPart) { SetTo(inPart < 1 ? Lerp(from, inPos, inPart) : inPos); };
    const auto arrive = [=, this] {
        characterSpine->SetTimeScale(1);
        inOnComplete();
    };
    forceMoveTween = Tween::Number(*this, 0, 1, inSeconds, {this, move}).OnComplete(this, arrive);
    characterSpine->SetTimeScale((inPos - from).Length() / inSeconds / _animationBasicSpeed);
}

void CharacterObject::StandAs(const ServerDatas::Character& inRecord)
{
    SetTo(ExtensionMethod::ConvertToIsoPosition(inRecord.Index()));
    if (!inRecord.Fixed)
        return;
    ECharacterDirection direction = NONE;
    if (!TextForm<ECharacterDirection>::Read(inRecord.Direction, direction))
        direction = BOTTOM_LEFT;
    PlaySpineAnimationWithDirection(
        inRecord.Animation.empty() ? GetRandomIdleAnimationName() : inRecord.Animation, FOR_EVER, direction);
}

bool CharacterObject::SetTo(Vec3 inPos, Callback<> inCallback)
{
    _isoTransform->SetPosition(inPos);
    inCallback();
    return false;
}
