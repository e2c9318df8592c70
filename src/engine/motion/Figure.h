#pragma once
#include "base/Event.h"
#include "engine/draw/Renderer.h"
#include "engine/motion/FigurePose.h"
#include "engine/motion/Playhead.h"

/// An event that everybody hears once, however often they were added.
template <class... Args> class OnceEvent : public Event<Args...> {
public:
    void Add(const Callback<Args...>& inCallback)
    {
        if (!this->Has(inCallback))
            Event<Args...>::Add(inCallback);
    }
    template <class T, class F> void Add(T* inOwner, F inCall) { Add(Callback<Args...>(inOwner, inCall)); }
};

/// A figure of bones that plays one animation after the other, in scaled time and after the updates and
/// tweens of a frame. It stands in the world, or on a canvas as an interface element with the sorting layer
/// "Canvas".
class Figure : public Renderer {
public:
    /// Plays an animation in place of the present one and all that was to follow. One that the figure doesn't
    /// have is logged, and ends on the next frame.
    void SetAnimation(std::string_view inName, bool inIsLoop);
    /// Follows what was set or added last: at its end, or the end of its loop, or so many seconds after its
    /// start.
    void AddAnimation(std::string_view inName, bool inIsLoop, float inDelay = 0);
    /// Nothing plays any more; the pose stays.
    void ClearAnimation();
    bool HasAnimation(std::string_view inName) const { return Built().FindAnimation(inName); }
    /// The one that plays, or has ended and still shows its last pose; "" for none.
    const std::string& AnimationName() const { return _playing.name; }
    /// Seconds since it began, or since its present loop did.
    float AnimationTime() const { return _head.Time(); }
    void SetAnimationTime(float inSeconds);
    /// Of this one animation.
    void SetAnimationSpeed(float inSpeed) { _playing.speed = inSpeed; }

    /// Raised while time passes, with the name of the animation; Completed at the end of every loop as well.
    OnceEvent<const std::string&> Started, Completed;
    /// With the name of an event of the animation.
    OnceEvent<const std::string&> Marked;

    /// Of all animations; 0 freezes the figure.
    float TimeScale() const { return _timeScale; }
    void SetTimeScale(float inScale) { _timeScale = inScale; }
    /// Off, time passes only through Advance.
    void SetAutomatic(bool inIsOn) { _isAutomatic = inIsOn; }
    void Advance(float inSeconds);
    /// As it was made: nothing plays, the bones stand as they are built. Listeners stay.
    void Reset();

    void SetData(Asset<FigureData> inData);
    /// False, and nothing changes, when there is no skin of that name.
    bool SetSkin(std::string_view inName);

    Color GetColor() const { return _color; }
    void SetColor(Color inColor) { _color = inColor; }

    /// In the world. Without such a bone, where the figure stands.
    Vec3 BonePosition(std::string_view inName) const;

    Rect Bounds() const override;
    void Fields(FieldList& f) override
    {
        Renderer::Fields(f);
        f("figure", _data)("skin", _skinName)("animation", _firstAnimation)("loop", _isFirstLoop);
        f("time_scale", _timeScale)("color", _color);
    }

protected:
    void OnCreate() override;
    void OnHide() override { _pose->EndBlend(); }
    void Draw(Painter& inPainter) override;

private:
    struct Entry {
        std::string name;
        /// None while nothing plays.
        const FigureData::Animation* animation = nullptr;
        bool isLoop = false;
        float delay = 0, speed = 1;
    };

    const FigureData& Built() const { return _data ? *_data : FigureData::Nothing(); }
    Entry Find(std::string_view inName, bool inIsLoop) const;
    void OnFrame();
    void Begin(Entry inEntry);
    void BeginNext(float inTimeLeft);
    void Pass(float inSeconds);

    const FigurePose& Pose() const;
    template <class F> void ForEachPicture(F inCall) const;

    Asset<FigureData> _data;
    std::string _skinName, _firstAnimation;
    bool _isFirstLoop = true;
    float _timeScale = 1;
    Color _color;

    const FigureData::Skin* _skin = nullptr;

    Entry _playing;
    std::vector<Entry> _next;
    Playhead _head;
    /// Seconds since the start, however often it has looped.
    float _age = 0;
    int64_t _begunIn = 0;
    /// Changes with each animation: once a listener has begun another one, nothing more is told of the old
    /// one.
    int _turn = 0;
    bool _isNew = false, _isAutomatic = true;

    /// Worked out when somebody looks at it.
    mutable std::optional<FigurePose> _pose;
    mutable bool _isPosed = false;
    mutable float _unseen = 0;
};
