#include "engine/motion/FigurePose.h"
#include <numbers>

namespace {
constexpr float DEGREE = std::numbers::pi_v<float> / 180;
// Swings a second of a stiff and of a loose bone, and how soon they die down.
constexpr float STIFF = 10, LOOSE = 1.6f, DAMPING = 0.3f;
// After a longer pause soft bones hang still again.
constexpr float LONGEST_SWING = 0.25f, SWING_STEP = 1 / 120.0f;
} // namespace

void FigurePose::Reset()
{
    _joints.assign(_joints.size(), {});
    _isFresh = true;
    EndBlend();
    Stand(0);
}

void FigurePose::Blend(float inSeconds)
{
    for (Joint& joint : _joints)
        joint.before = joint.keys;
    _blend = _blendLeft = _hasMoved ? inSeconds : 0;
}

void FigurePose::EndBlend()
{
    _blendLeft = 0;
    _hasMoved = false;
}

void FigurePose::Show(const FigureData::Animation& inAnimation, float inTime, float inSeconds)
{
    for (Joint& joint : _joints)
        joint.keys = AT_REST;
    for (const auto& track : inAnimation.bones)
        _joints[track.bone].keys[track.channel] = track.curve.At(inTime);

    _blendLeft -= inSeconds;
    if (_blendLeft > 0) {
        const float before = Ease(EEase::IN_OUT_SINE, _blendLeft / _blend);
        for (Joint& joint : _joints)
            for (size_t i = 0; i < joint.keys.size(); ++i)
                joint.keys[i] = Lerp(joint.keys[i], joint.before[i], before);
    }
    _hasMoved = true;
    Stand(inSeconds);
}

void FigurePose::Stand(float inSeconds)
{
    _isFresh = _isFresh || inSeconds > LONGEST_SWING;
    for (size_t i = 0; i < _joints.size(); ++i)
        Place(_data->bones[i], _joints[i], inSeconds);
    _isFresh = false;
}

void FigurePose::Place(const FigureData::Bone& inBone, Joint& ioJoint, float inSeconds)
{
    static const Joint GROUND;
    const Joint& parent = inBone.parent == FigureData::NONE ? GROUND : _joints[inBone.parent];
    const auto& keys = ioJoint.keys;
    ioJoint.at = parent.Point(inBone.at + Vec2{keys[FigureData::X], keys[FigureData::Y]});
    const float width = keys[FigureData::WIDTH];
    ioJoint.stretch = {std::abs(width), keys[FigureData::HEIGHT]};

    const float wanted = parent.turn + inBone.angle + keys[FigureData::ANGLE];
    if (inBone.soft > 0)
        Swing(ioJoint, inBone.soft, wanted, inSeconds);
    ioJoint.wanted = wanted;
    ioJoint.turn = wanted + ioJoint.lag;
    const float turn = (ioJoint.turn - parent.turn) * DEGREE;
    const float cos = std::cos(turn), sin = std::sin(turn);
    // A negative width turns round the bone and all that hangs on it.
    ioJoint.x = (parent.x * cos + parent.y * sin) * (width < 0 ? -inBone.scale.x : inBone.scale.x);
    ioJoint.y = (parent.y * cos - parent.x * sin) * inBone.scale.y;
}

// A soft bone stays behind when what it hangs on turns, and swings back to where it belongs.
void FigurePose::Swing(Joint& ioJoint, float inSoft, float inWanted, float inSeconds) const
{
    if (_isFresh) {
        ioJoint.lag = ioJoint.speed = 0;
        return;
    }
    ioJoint.lag -= std::remainder(inWanted - ioJoint.wanted, 360.0f);
    const float swings = 2 * std::numbers::pi_v<float> * Lerp(STIFF, LOOSE, inSoft);
    for (float left = inSeconds; left > 0; left -= SWING_STEP) {
        const float step = std::min(left, SWING_STEP);
        ioJoint.speed -= (swings * swings * ioJoint.lag + 2 * DAMPING * swings * ioJoint.speed) * step;
        ioJoint.lag += ioJoint.speed * step;
    }
}

// ---- Pictures

Vec2 FigurePose::FromDirection(int inBone, Vec2 inDirection) const
{
    const auto part = [&](Vec2 inAxis) {
        return (inDirection.x * inAxis.x + inDirection.y * inAxis.y) /
               (inAxis.x * inAxis.x + inAxis.y * inAxis.y);
    };
    return {part(_joints[inBone].x), part(_joints[inBone].y)};
}

namespace {
/// The way of a limb: it leaves one bone and reaches the other in the directions that these have, and grows
/// thinner where it is stretched.
struct Limb {
    Vec2 from, leaving, to, arriving;
    /// Along the limb in the picture, for its whole length.
    Vec2 length;
    float thickness;

    Vec2 Point(Vec2 inPoint) const
    {
        const float squared = length.x * length.x + length.y * length.y;
        const float along = (inPoint.x * length.x + inPoint.y * length.y) / squared;
        const float aside = (inPoint.y * length.x - inPoint.x * length.y) / std::sqrt(squared);
        const float p = std::clamp(along, 0.0f, 1.0f), q = 1 - p;
        const Vec2 way = to - from;
        const Vec2 direction = way * (6 * p * q) + leaving * (q * (1 - 3 * p)) + arriving * (p * (3 * p - 2));
        const Vec2 middle = from + way * (p * p * (3 - 2 * p)) + leaving * (p * q * q) -
                            arriving * (p * p * q) + direction * (along - p);
        return middle +
               Vec2{-direction.y, direction.x} * (aside * thickness / std::max(direction.Length(), 0.01f));
    }
};

constexpr auto STRIP = [] {
    std::array<uint32_t, 6 * HungPicture::MOST_ROWS> indices{};
    for (uint32_t row = 0; row < HungPicture::MOST_ROWS; ++row)
        for (uint32_t i = 0; i < 6; ++i)
            indices[row * 6 + i] = row * 2 + std::array{0, 1, 2, 1, 3, 2}[i];
    return indices;
}();
} // namespace

std::span<const uint32_t> HungPicture::Triangles() const
{
    return std::span(STRIP).first(6 * rows);
}

HungPicture FigurePose::Hang(const FigureData::Slot& inSlot, const Sprite& inSprite, Color inColor) const
{
    const Joint& bone = _joints[inSlot.bone];
    const bool isLimb = inSlot.to != FigureData::NONE;
    Limb limb{};
    if (isLimb) {
        const Joint& end = _joints[inSlot.to];
        const Vec2 way = end.at - bone.at, leaving = bone.Direction(inSlot.leaving);
        const float stretch = way.Length() / leaving.Length();
        // A limb that is pressed together grows thick, and no loops.
        limb = {.from = bone.at,
                .leaving = leaving * std::min(stretch, 1.0f),
                .to = end.at,
                .arriving = end.Direction(inSlot.arriving) * std::min(stretch, 1.0f),
                .length = inSlot.leaving,
                .thickness =
                    bone.x.Length() * bone.stretch.x * std::clamp(1 / std::sqrt(stretch), 0.8f, 1.25f)};
    }

    HungPicture picture;
    picture.rows = isLimb ? HungPicture::MOST_ROWS : 1;
    const uint32_t color = Painter::Pack(inColor);
    const Rect &area = inSprite.Bounds(), &part = inSprite.Part();
    for (size_t i = 0; i < picture.Corners().size(); ++i) {
        const float x = float(i % 2), y = 1 - float(i / 2) / picture.rows;
        Vec2 at{area.x + area.width * x, area.y + area.height * y};
        if (inSlot.isFlipped)
            at.x = -at.x;
        picture.vertices[i] = {isLimb ? limb.Point(at) : bone.Point(at),
                               {part.x + part.width * x, part.y + part.height * y},
                               color};
    }
    return picture;
}
