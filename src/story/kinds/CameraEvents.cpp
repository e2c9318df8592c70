// Where the player looks.
#include "foundation/iso/CameraUtil.h"
#include "foundation/iso/IsoTransform.h"
#include "story/kinds/InTown.h"
#include "story/script/BaseScriptEventData.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"
#include "worldmap/town/WorldMapMessages.h"

namespace {
class CameraMoving : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        _indexGrid = p.Convert("IndexGrid", Vec2());
        _ease = p.Convert("Ease", EEase::OUT_SINE);
        _duration = p.Convert("Duration", 0.f);
        _speed = p.Contains("Duration") ? 0 : p.Convert("Speed", 0.f);
        _detailPosition = p.Convert("DetailPosition", Vec2());
        _targetName = p.Convert("TargetName");
    }
    void Play() override
    {
        InTown::Camera().RemoveFollowingTargets();
        Move(_speed > 0 ? (Target() - CameraUtil::MainPosition().XY()).Length() / _speed : _duration);
    }
    void Skip() override { Move(0); }
    void Move(float inSeconds)
    {
        InTown::Camera().DoMove(inSeconds, Target().x, Target().y, _ease, Completion());
    }
    Vec2 Target() const { return IsoConfig::Instance().ToWorld(IsoTarget()).XY() + _detailPosition; }
    Vec3 IsoTarget() const
    {
        if (_targetName.empty()) {
            if (const GridNode* node = InTown::Objects().GetTile(int(_indexGrid.x), int(_indexGrid.y)))
                return node->worldIsoPosition;
            throw std::invalid_argument("there is no ground at that cell");
        }
        if (const auto actor = InTown::Actor(_targetName))
            return actor->isoTransform()->Position();
        const auto object = InTown::Objects().GetObject(_targetName);
        return object ? object->Position() : Vec3();
    }

    Vec2 _indexGrid, _detailPosition;
    EEase _ease = EEase::OUT_SINE;
    /// Without a duration and a speed the camera jumps.
    float _duration = 0, _speed = 0;
    std::string _targetName;
};

class CameraZoom : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        _duration = p.Convert("Duration", 0.f);
        _zoomScale = p.Convert("ZoomScale", 0.5f);
        _ease = p.Convert("Ease", EEase::OUT_SINE);
    }
    void Play() override { InTown::Camera().DoZoom(_duration, _zoomScale, _ease, Completion()); }
    void Skip() override { InTown::Camera().DoZoom(0, _zoomScale, _ease, Completion()); }

    float _duration = 0, _zoomScale = 0;
    EEase _ease = EEase::OUT_SINE;
};

class CameraFade : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        constexpr std::pair<std::string_view, bool> IS_OUT[] = {{"In", false}, {"Out", true}};
        _message = {!p.Member<bool>(p.Convert("FadeType", "Out"), IS_OUT),
                    p.Convert("FadeColor", Color{0, 0, 0, 1}),
                    p.Convert("Duration", 0.f),
                    p.Convert("Text"),
                    p.Convert("Ease", EEase::LINEAR),
                    Completion()};
    }
    void Play() override { Publish(_message); }
    void Skip() override
    {
        _message.Time = 0;
        Play();
    }

    MessageWorldMapUI::MessageFadeInOut _message;
};

class ShakeCamera : public BaseScriptEventData {
    void Parse(const EventParameters& p) override
    {
        _duration = p.Convert("Duration", 0.f);
        _strength = p.Convert("Strength", 1.f);
        _randomness = p.Convert("Randomness", 90.f);
        _vibrato = p.Convert("Vibrato", 10);
    }
    void Play() override
    {
        Tween::ShakePosition(CameraUtil::MainTransform(), _duration, _strength, _vibrato, _randomness)
            .OnComplete(Completion());
    }

    float _duration = 0, _strength = 0, _randomness = 0;
    int _vibrato = 0;
};

/// Where the camera looks when the player comes home.
class EnteranceCameraPosition : public BaseScriptEventData {
    void Parse(const EventParameters& p) override { IndexGrid = p.Convert("IndexGrid", Vec2()); }
    void Replay(MissionOutcome&) const override
    {
        WorldMapUserFlagDataManager::Instance().SetCameraIndex(IndexGrid);
    }

    Vec2 IndexGrid;
};

using Kind = ScriptEventKind;
constexpr Kind KINDS[] = {
    Kind::Of<CameraMoving>("CameraMoving", "IndexGrid Ease Duration Speed DetailPosition TargetName"),
    Kind::Of<CameraZoom>("CameraZoom", "Duration ZoomScale Ease"),
    Kind::Of<CameraFade>("CameraFade", "FadeColor Duration FadeType Ease Text"),
    Kind::Of<ShakeCamera>("ShakeCamera", "Duration Strength Randomness Vibrato"),
    Kind::Of<EnteranceCameraPosition>("EnteranceCameraPosition", "IndexGrid"),
};
} // namespace

constinit const std::span<const ScriptEventKind> CAMERA_KINDS = KINDS;
