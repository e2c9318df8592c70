// What the characters do. One who isn't there does nothing, and the scene goes on.
#include "base/Random.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/iso/CameraUtil.h"
#include "story/kinds/InTown.h"
#include "story/missions/MissionOutcome.h"
#include "story/script/BaseScriptEventData.h"
#include "worldmap/bubbles/BubbleController.h"

using ExtensionMethod::ConvertToIsoPosition;
using enum ECharacterDirection;

namespace {
constexpr int FOR_EVER = -1;

class ActorEvent : public BaseScriptEventData, public I_HasActor {
protected:
    void Parse(const EventParameters& p) override { ActorName = p.Convert("ActorName"); }
    /// Looks the actor up, and keeps him for what comes later.
    bool FindActor() { return bool(_actor = InTown::Actor(ActorName)); }
    std::string OrIdle(const std::optional<std::string>& inAnimation) const
    {
        return inAnimation ? *inAnimation : _actor->GetRandomIdleAnimationName();
    }

    Ref<CharacterObject> _actor;
};

class ActorCreation : public ActorEvent {
    void Parse(const EventParameters& p) override
    {
        ActorEvent::Parse(p);
        _indexGrid = p.Convert("IndexGrid", Vec2());
        _animationName = p.Find<std::string>("AnimationName");
        _visible = p.Convert("Visible", 1) != 0;
        _actorDirection = p.Convert("Direction", BOTTOM_LEFT);
    }
    void Play() override
    {
        if (FindActor())
            _actor->Stop();
        Create(true);
    }
    void Skip() override { Create(false); }
    void Create(bool inTurns)
    {
        const auto created = [=, this](Ref<CharacterObject> inActor) {
            if ((_actor = inActor)) {
                _actor->sceneObject().SetActive(_visible);
                _actor->Stop();
                if (inTurns)
                    _actor->PlaySpineAnimationWithDirection(OrIdle(_animationName), FOR_EVER,
                                                            _actorDirection);
                else
                    _actor->PlaySpineAnimation(OrIdle(_animationName), FOR_EVER);
            }
            OnComplete();
        };
        WorldMapManager::Instance->CharacterManager()->CreateCharacter({this, created}, ActorName, _indexGrid,
                                                                       true, true);
    }
    void Replay(MissionOutcome& ioOutcome) const override
    {
        ioOutcome.Place(ActorName, _indexGrid);
        ioOutcome.characters.At(ActorName).Set(MissionOutcome::VISIBLE_KEY, true);
    }

    Vec2 _indexGrid;
    std::optional<std::string> _animationName;
    ECharacterDirection _actorDirection = NONE;
    bool _visible = true;
};

class ActorMoving : public ActorEvent {
    void Parse(const EventParameters& p) override
    {
        ActorEvent::Parse(p);
        if (const std::string target = p.Convert("DestinationObjectName"); !target.empty()) {
            const auto object = InTown::Objects().GetObject(target);
            const BaseMapObjectData* data = object ? object->MapObjectData() : nullptr;
            _points = {ConvertToIsoPosition(data && data->Interactable ? data->DestPosition : Vec2())};
        } else {
            for (const std::string& point : Text::Split(p.Convert("IndexGrid", "0,0"), '-')) {
                const auto parts = Text::Split(point, ',');
                if (parts.size() < 2)
                    p.Refuse(point, "cell");
                _points.push_back(ConvertToIsoPosition(
                    Vec2{ExtensionMethod::FloatValue(parts[0]), ExtensionMethod::FloatValue(parts[1])}));
            }
        }
        _animationName = p.Convert("AnimationName");
        _destinationAnimationName = p.Find<std::string>("DestinationAnimationName");
        _speed = p.Convert("Speed", 0.f);
        _cameraFollowing = p.Convert("CameraFollowing", 0) != 0;
        _destinationDirection = p.Convert("DestinationDirection", BOTTOM_LEFT);
    }
    void Play() override
    {
        if (!FindActor())
            return OnComplete();
        if (_cameraFollowing)
            InTown::Camera().AddFollowingTarget(_actor->sceneObject());
        _actor->FindPathAndMoveTo(_points, _animationName, 0, _speed, {}, {this, &ActorMoving::OnArrived});
    }
    void OnArrived(bool)
    {
        if (_destinationAnimationName)
            _actor->PlaySpineAnimationWithDirection(*_destinationAnimationName, FOR_EVER,
                                                    _destinationDirection);
        _movingComplete = true;
        if (!_cameraFollowing)
            OnComplete();
    }
    // The camera comes after him, and has to come to rest too.
    void Update(float) override
    {
        if (!_cameraFollowing)
            return;
        const Vec3 camera = CameraUtil::MainPosition();
        if ((camera - std::exchange(_prevCameraPos, camera)).Length() < 1 && _movingComplete) {
            InTown::Camera().RemoveFollowingTargets();
            OnComplete();
        }
    }
    void Skip() override
    {
        InTown::Camera().RemoveFollowingTargets();
        if (_actor) {
            _actor->SkipPath();
            InTown::Camera().SetCameraPosition(_actor->transform().Position().XY());
            if (_destinationAnimationName)
                _actor->PlaySpineAnimation(*_destinationAnimationName, FOR_EVER);
        }
        OnComplete();
    }

    std::vector<Vec3> _points;
    std::string _animationName;
    std::optional<std::string> _destinationAnimationName;
    float _speed = 0;
    ECharacterDirection _destinationDirection = NONE;
    bool _cameraFollowing = false, _movingComplete = false;
    Vec3 _prevCameraPos;
};

class ActorAnimation : public ActorEvent {
    struct AnimationInfo {
        std::string AnimationName;
        int LoopCount;
        ECharacterDirection Direction;
    };

    void Parse(const EventParameters& p) override
    {
        ActorEvent::Parse(p);
        const AnimationInfo single = {p.Convert("AnimationName"), p.Convert("LoopCount", FOR_EVER),
                                      p.Convert("Direction", NONE)};
        _directNext = p.Convert("DirectNext", false);
        for (const auto& parts : p.Entries("Animations", 3))
            _animationInfos.push_back(
                {parts[0], ExtensionMethod::IntValue(parts[1]), p.Member<ECharacterDirection>(parts[2])});
        if (_animationInfos.empty())
            _animationInfos = {single};
    }
    void Play() override
    {
        if (FindActor())
            _actor->Stop();
        PlayNext(true);
    }
    void PlayNext(bool)
    {
        while (_actor && _animationIndex < _animationInfos.size()) {
            const auto& [name, loops, direction] = _animationInfos[_animationIndex++];
            if (!_directNext && loops > 0)
                return _actor->PlaySpineAnimationWithDirection(name, loops, direction,
                                                               {this, &ActorAnimation::PlayNext});
            _actor->PlaySpineAnimationWithDirection(name, loops, direction);
        }
        OnComplete();
    }
    // The animation of an actor who is hidden never comes to its end.
    void Update(float) override
    {
        if (!_actor || !_actor->IsEnable())
            Skip();
    }
    void Skip() override
    {
        // Stopping him reports the present animation as over.
        _animationIndex = _animationInfos.size();
        if (FindActor())
            _actor->Stop();
        OnComplete();
    }

    std::vector<AnimationInfo> _animationInfos;
    size_t _animationIndex = 0;
    bool _directNext = false;
};

class ActorVisible : public ActorEvent {
    void Parse(const EventParameters& p) override
    {
        ActorEvent::Parse(p);
        visible = p.Convert("Visible", 0) != 0;
    }
    void Play() override
    {
        if (FindActor())
            _actor->SetActive(visible);
        OnComplete();
    }
    void Skip() override { Play(); }
    void Replay(MissionOutcome& ioOutcome) const override
    {
        ioOutcome.characters.At(ActorName).Set(MissionOutcome::VISIBLE_KEY, visible);
    }

    bool visible = false;
};

class ActorBubble : public ActorEvent {
    using EType = BubbleController::ECharacterBubbleType;
    using ECountType = BubbleController::ECharacterBubbleCountType;

    void Parse(const EventParameters& p) override
    {
        constexpr std::pair<std::string_view, EType> TYPES[] = {
            {"Speech", EType::Speech}, {"Thought", EType::Thought}, {"Emotion", EType::Emotion}};
        constexpr std::pair<std::string_view, ECountType> COUNTS[] = {{"All", ECountType::All},
                                                                      {"Unique", ECountType::Unique}};
        ActorEvent::Parse(p);
        _type = p.Member<EType>(p.Convert("BubbleType", "Speech"), TYPES);
        _countType = p.Member<ECountType>(p.Convert("BubbleCountType", "All"), COUNTS);
        _duration = p.Convert("Duration", 0.f);
        _directNext = p.Convert("DirectNext", false);
        _gesture.Parse(p);
        const auto keys = Text::Split(p.Convert("ContentsName"), ',');
        _text = keys.empty() ? "" : keys[Random::Int(0, int(keys.size()))];
    }
    void Play() override
    {
        _gesture.Play(InTown::Actor(ActorName));
        if (_text != "SKIP")
            _bubbleUI = WorldMapManager::Instance->BubbleManager()->ShowCharacterBubble(
                _directNext ? nullptr : Completion(), ActorName, _type, _countType,
                ProjectExtensions::Locale(_text), _duration);
        if (_directNext || !_bubbleUI)
            OnComplete();
    }
    // A bubble that is taken away without being closed calls nobody back.
    void Update(float) override
    {
        if (!_bubbleUI)
            OnComplete();
    }
    void Skip() override
    {
        if (_bubbleUI)
            _bubbleUI->ForceClose();
    }

    EType _type = EType::Speech;
    ECountType _countType = ECountType::All;
    Gesture _gesture;
    std::string _text;
    float _duration = 0;
    bool _directNext = false;
    Ref<CharacterBubbleUI> _bubbleUI;
};

class ActorForceMoving : public ActorEvent {
    void Parse(const EventParameters& p) override
    {
        ActorEvent::Parse(p);
        _indexGrid = p.Convert("IndexGrid", Vec2());
        _animationName = p.Convert("AnimationName");
        _destinationAnimationName = p.Find<std::string>("DestinationAnimationName");
        _time = p.Convert("Time", 0.f);
        _destinationDirection = p.Convert("DestinationDirection", BOTTOM_LEFT);
    }
    void Play() override
    {
        if (!FindActor())
            return OnComplete();
        _actor->ForceMove(ConvertToIsoPosition(_indexGrid), _animationName, _time,
                          {this, &ActorForceMoving::OnArrived});
    }
    void OnArrived()
    {
        if (_actor)
            _actor->PlaySpineAnimationWithDirection(OrIdle(_destinationAnimationName), FOR_EVER,
                                                    _destinationDirection);
        OnComplete();
    }
    void Skip() override
    {
        InTown::Camera().RemoveFollowingTargets();
        if (_actor)
            _actor->SkipForceMove();
        OnArrived();
    }

    Vec2 _indexGrid;
    std::string _animationName;
    std::optional<std::string> _destinationAnimationName;
    float _time = 0;
    ECharacterDirection _destinationDirection = NONE;
};

/// In the scene he only becomes fixed, or free; place, direction and animation count from the player's next
/// return to the town.
class FixedActorStatus : public ActorEvent {
    void Parse(const EventParameters& p) override
    {
        ActorEvent::Parse(p);
        IndexGrid = p.Convert("IndexGrid", Vec2());
        Fixed = p.Convert("Fixed", 0) != 0;
        Direction = p.Convert("Direction", NONE);
        AnimationName = p.Convert("AnimationName", "idle1");
    }
    void Play() override
    {
        if (FindActor())
            _actor->fixedStatus = Fixed;
        OnComplete();
    }
    void Replay(MissionOutcome& ioOutcome) const override
    {
        ioOutcome.characters.At(ActorName).Set(MissionOutcome::FIXED_KEY, Fixed);
        ioOutcome.Place(ActorName, IndexGrid);
        ioOutcome.characters.At(ActorName).Set(MissionOutcome::DIRECTION_KEY, NameOf(Direction));
        ioOutcome.characters.At(ActorName).Set(MissionOutcome::ANIMATION_KEY, AnimationName);
    }

    Vec2 IndexGrid;
    bool Fixed = false;
    ECharacterDirection Direction = NONE;
    std::string AnimationName;
};

using Kind = ScriptEventKind;
constexpr Kind KINDS[] = {
    Kind::Of<ActorCreation>("ActorCreation", "IndexGrid ActorName AnimationName Visible Direction"),
    Kind::Of<ActorMoving>("ActorMoving",
                          "DestinationObjectName IndexGrid ActorName AnimationName "
                          "DestinationAnimationName Speed CameraFollowing DestinationDirection"),
    Kind::Of<ActorAnimation>("ActorAnimation",
                             "ActorName AnimationName LoopCount Direction DirectNext Animations"),
    Kind::Of<ActorVisible>("ActorVisible", "ActorName Visible"),
    Kind::Of<ActorBubble>("ActorBubble",
                          "BubbleType BubbleCountType Duration ActorName ContentsName DirectNext "
                          "AnimationName Direction DestinationAnimationName"),
    Kind::Of<ActorForceMoving>(
        "ActorForceMoving",
        "IndexGrid ActorName AnimationName DestinationAnimationName Time DestinationDirection"),
    Kind::Of<FixedActorStatus>("FixedActorStatus", "IndexGrid ActorName Fixed Direction AnimationName"),
};
} // namespace

constinit const std::span<const ScriptEventKind> ACTOR_KINDS = KINDS;

void Gesture::Parse(const EventParameters& p)
{
    animationName = p.Convert("AnimationName");
    destinationAnimationName = p.Convert("DestinationAnimationName");
    loopCount = p.Convert("LoopCount", FOR_EVER);
    direction = p.Convert("Direction", NONE);
}

void Gesture::Play(Ref<CharacterObject> inActor) const
{
    if (!inActor || ExtensionMethod::IsNullOrEmpty(animationName))
        return;
    const auto rest = [inActor, animation = destinationAnimationName](bool) {
        if (!ExtensionMethod::IsNullOrEmpty(animation))
            inActor->PlaySpineAnimation(animation, FOR_EVER);
    };
    inActor->PlaySpineAnimationWithDirection(animationName, loopCount, direction, {&*inActor, rest});
}
