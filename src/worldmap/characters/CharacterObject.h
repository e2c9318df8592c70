#pragma once
#include "engine/motion/Tween.h"
#include "foundation/iso/IsoTransform.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "server/data/rows/World.h"
#include "worldmap/characters/ECharacterDirection.h"

namespace ServerDatas {
struct Character;
}
class CharacterManager;
class Figure;

/// A friend who lives in the town. He plays motions, walks and fades when he is told to, and never by
/// himself. All places are iso positions.
class CharacterObject : public MRVBehaviour {
public:
    enum class ECharacterType { None, NPC, PC };
    /// The bone that his bubbles hang on.
    static constexpr const char* TEXT_BALLOON_KEY = "textballoon1";
    static constexpr float ALPHA_FADE_TIME = 0.2f;

    void Init(Ref<CharacterManager> inManager, const ServerStatics::Character& inData);
    const ServerStatics::Character& characterData() const { return _characterData; }
    ECharacterType Type() const { return type; }
    Ref<IsoTransform> isoTransform() const { return _isoTransform; }
    /// In the world.
    Vec2 balloonPosition() const;

    /// The story holds him where he is: the town's own scenes leave him alone.
    bool fixedStatus = false;

    // ---- Motions

    /// Plays it so many times, or for ever from 0 down; "" is the one last played with a direction. Calls
    /// back with false when he hasn't got it, or when another takes its place.
    void PlaySpineAnimation(std::string inAnimName, int inLoopCount, Callback<bool> inCompleteCallback = {},
                            bool inRestart = true);
    /// Who looks up is seen from behind, where the motion has such a form. NONE keeps his direction.
    void PlaySpineAnimationWithDirection(std::string inAnimName, int inLoopCount,
                                         ECharacterDirection inDirection,
                                         Callback<bool> inCompleteCallback = {}, bool inRestart = true);
    std::string GetRandomIdleAnimationName() const;
    /// Mirrors him. Only with a callback does it become his direction.
    bool TurnTo(ECharacterDirection inDirection, Callback<> inCompleteCallback = {});
    /// Where he would look on his way there.
    ECharacterDirection GetDiffDirection(Vec3 inTarget) const;
    void StopAllFx();

    // ---- Ways

    /// Walks through the points, around what stands in the way. The first callback hears where he heads
    /// first. The second comes exactly once: with true when he has arrived or was stopped on his way; with
    /// false when there is no way or nothing to walk, when he was stopped before he set out, or gets another
    /// walk.
    void FindPathAndMoveTo(std::vector<Vec3> inDest, const std::string& inAnimName, float inDelay,
                           float inMovingSpeed, Callback<Vec3> inStepCallback,
                           Callback<bool> inCompleteCallback);
    /// He walks on, also when the scene doesn't wait for him any more.
    void SkipPath() {}
    bool IsWalking() const { return _alonePath.IsPlaying(); }
    /// Straight there, through whatever stands in the way.
    void ForceMove(Vec3 inPos, const std::string& inAnimName, float inSeconds, Callback<> inOnComplete);
    void SkipForceMove() { forceMoveTween.Complete(); }
    /// Ends his walk, but no straight move, and lets him rest.
    void Stop();
    /// On the cell of his record. Whom the story holds there takes up his motion again.
    void StandAs(const ServerDatas::Character& inRecord);
    /// Always false.
    bool SetTo(Vec3 inPos, Callback<> inCallback = {});

    // ---- Being seen

    void SetActive(bool inIsActive);
    bool IsEnable() const { return sceneObject().IsActiveSelf(); }
    /// Fades in or out.
    void SetVisible(bool inIsVisible) { _alpha = inIsVisible ? 1 : 0; }
    /// From there he fades on.
    void SetCurrentAlpha(float inAlpha);
    float CurrentAlpha() const { return _curAlpha; }

    void Fields(FieldList& f) override;

private:
    /// An object that is shown while a motion plays.
    struct Effect {
        std::string name;
        Ref<SceneObject> gameObject;
        void Fields(FieldList& f) { f("name", name)("gameObject", gameObject); }
    };
    /// A walk whose way is still being looked for, a leg for each point.
    struct WalkRequest {
        std::vector<std::vector<Vec3>> sumWaypoints;
        size_t wayProcCount = 0;
    };
    struct AlonePath {
        std::vector<Vec3> pathList;
        /// The point that he heads for.
        size_t index = 0;
        float speed = 0, delay = 0;
        std::string animName;
        bool IsPlaying() const { return !pathList.empty(); }
    };

    void Updater(float inDeltaTime);
    void OnAnimationComplete(const std::string& inAnimName);
    void PlayFx(const std::string& inAnimName);
    void Rest();

    void OnPathFound(int inId, int inIndex, const std::vector<Vec3>& inWaypoints, bool inIsSuccess);
    void UpdatePath(float inDeltaTime);
    void OnStepCallback();
    void OnCompleteCallback();

    Ref<Figure> characterSpine;
    Ref<IsoTransform> _isoTransform;
    ECharacterType type = ECharacterType::None;
    /// At this speed his feet don't slide while the walk plays at its own pace.
    float _animationBasicSpeed = 300;
    std::vector<std::string> _autoMotionIdleList;
    std::vector<Effect> _fxList;

    ServerStatics::Character _characterData;
    Ref<CharacterManager> _manager;
    ECharacterDirection currentDirection = ECharacterDirection::BOTTOM_LEFT;
    /// Where the fade goes, and where it is.
    float _alpha = 1, _curAlpha = 1;

    int _loopCount = 0, _currentLoopCount = 0;
    Callback<bool> _completeAnimationCallback;
    std::string _prevAnimationName;

    /// Of his newest walk: the ways of older ones are dropped when they come.
    int _currentPathFinderId = 0;
    WalkRequest _request;
    AlonePath _alonePath;
    Callback<Vec3> _pathFindingStepCallback;
    Callback<bool> _pathFindingCompleteCallback;
    Tween forceMoveTween;
};

template <> struct EnumNames<CharacterObject::ECharacterType> {
    using enum CharacterObject::ECharacterType;
    static constexpr std::pair<std::string_view, CharacterObject::ECharacterType> NAMES[] = {
        {"None", None}, {"NPC", NPC}, {"PC", PC}};
};
