#include "engine/motion/Figure.h"
#include "base/Log.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/SceneObject.h"
#include "engine/draw/Painter.h"

COMPONENT(Figure);

void Figure::OnCreate()
{
    FrameLoop::Phase(FrameLoop::ANIMATION).Add(this, &Figure::OnFrame);
    SetData(_data);
}

void Figure::SetData(Asset<FigureData> inData)
{
    _data = std::move(inData);
    _pose.emplace(Built());
    _skin = _data ? &_data->skins.front() : nullptr;
    if (_data && !_skinName.empty() && !SetSkin(_skinName))
        Log::Error(Text::Format("{0}: there is no skin '{1}'", _data->Path(), _skinName));
    Reset();
    if (_data && !_firstAnimation.empty())
        SetAnimation(_firstAnimation, _isFirstLoop);
}

bool Figure::SetSkin(std::string_view inName)
{
    const auto* skin = Built().FindSkin(inName);
    if (skin) {
        _skin = skin;
        _skinName = inName;
    }
    return skin;
}

// ---- What plays

void Figure::SetAnimation(std::string_view inName, bool inIsLoop)
{
    _next.clear();
    Begin(Find(inName, inIsLoop));
}

void Figure::AddAnimation(std::string_view inName, bool inIsLoop, float inDelay)
{
    Entry entry = Find(inName, inIsLoop);
    if (_playing.name.empty())
        return Begin(std::move(entry));
    entry.delay = inDelay;
    _next.push_back(std::move(entry));
}

Figure::Entry Figure::Find(std::string_view inName, bool inIsLoop) const
{
    const auto* animation = Built().FindAnimation(inName);
    if (!animation)
        Log::Warning(Text::Format("{0}: there is no animation '{1}'", Built().Path(), inName));
    return {std::string(inName), animation ? animation : &FigureData::NO_ANIMATION, animation && inIsLoop};
}

void Figure::Begin(Entry inEntry)
{
    Pose();
    _playing = std::move(inEntry);
    const auto& animation = *_playing.animation;
    _pose->Blend(animation.blend);
    _head.Start(animation.marks, animation.length, _playing.isLoop);
    _age = 0;
    _begunIn = Clock::Frame();
    _isNew = true;
    _isPosed = false;
    ++_turn;
}

void Figure::SetAnimationTime(float inSeconds)
{
    if (_playing.animation)
        _head.SetTime(_playing.animation->marks, inSeconds);
    // The figure takes that pose at once, without blending from the one before.
    _pose->EndBlend();
    _isPosed = false;
}

void Figure::ClearAnimation()
{
    Pose();
    _playing = {};
    _next.clear();
    ++_turn;
}

void Figure::Reset()
{
    ClearAnimation();
    _pose->Reset();
}

// ---- Time

void Figure::OnFrame()
{
    if (_isAutomatic && IsActiveAndEnabled())
        Advance(_begunIn == Clock::Frame() ? 0 : Clock::Delta());
}

void Figure::Advance(float inSeconds)
{
    Pass(inSeconds * _timeScale * Built().speed);
}

void Figure::Pass(float inSeconds)
{
    _unseen += inSeconds;
    _isPosed = false;
    if (!_playing.animation)
        return;
    _age += inSeconds;
    _head.Pass(inSeconds * _playing.speed);

    const Ref<Figure> self(this);
    const int turn = _turn;
    // Listeners may play something else, or end this figure; they all hear the same name.
    const std::string name = _playing.name;
    if (std::exchange(_isNew, false))
        Started(name);
    const FigureData::Mark* mark = nullptr;
    while (self && _turn == turn) {
        const auto passed = _head.Next(_playing.animation->marks, mark);
        if (passed == Playhead::MARK)
            Marked(mark->name);
        else if (passed == Playhead::END)
            Completed(name);
        if (!self || _turn != turn)
            return;
        const float delay = _next.empty() ? 0 : _next.front().delay;
        if (!_next.empty() &&
            (delay == 0 ? passed == Playhead::END : passed == Playhead::NOTHING && _age >= delay))
            return BeginNext(delay == 0 ? _head.Overrun() : _age - delay);
        if (passed == Playhead::NOTHING)
            return;
    }
}

void Figure::BeginNext(float inTimeLeft)
{
    Entry next = std::move(_next.front());
    _next.erase(_next.begin());
    Begin(std::move(next));
    Pass(inTimeLeft);
}

// ---- What is seen

const FigurePose& Figure::Pose() const
{
    if (!std::exchange(_isPosed, true) && _playing.animation)
        _pose->Show(*_playing.animation, _head.Time(), std::exchange(_unseen, 0));
    return *_pose;
}

Vec3 Figure::BonePosition(std::string_view inName) const
{
    const int bone = Built().FindBone(inName);
    return bone == FigureData::NONE ? transform().Position() : transform().ToWorld(Pose().Point(bone, {}));
}

// Calls inCall with each picture that is seen, as it hangs on the bones now.
template <class F> void Figure::ForEachPicture(F inCall) const
{
    const FigurePose& pose = Pose();
    for (size_t i = 0; i < Built().slots.size(); ++i) {
        const auto& slot = Built().slots[i];
        int picture = slot.picture;
        Color color = slot.color;
        if (_playing.animation)
            _playing.animation->Change(int(i), _head.Time(), picture, color);
        const Sprite* sprite = picture == FigureData::NONE ? nullptr : _skin->sprites[picture].Get();
        if (!sprite && picture != FigureData::NONE && slot.picture != FigureData::NONE)
            sprite = _skin->sprites[slot.picture].Get();
        if (sprite)
            inCall(pose.Hang(slot, *sprite, color * _color), *sprite);
    }
}

Rect Figure::Bounds() const
{
    const Matrix& world = transform().World();
    Vec2 low = world.at.XY(), high = low;
    ForEachPicture([&](const HungPicture& inPicture, const Sprite&) {
        for (const Vertex& corner : inPicture.Corners()) {
            const Vec2 at = world.Point(corner.at).XY();
            low = {std::min(low.x, at.x), std::min(low.y, at.y)};
            high = {std::max(high.x, at.x), std::max(high.y, at.y)};
        }
    });
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void Figure::Draw(Painter& inPainter)
{
    ForEachPicture([&](const HungPicture& inPicture, const Sprite& inSprite) {
        inPainter.Triangles(transform().World(), inPicture.Corners(), inPicture.Triangles(),
                            inSprite.GetTexture().Get());
    });
}
