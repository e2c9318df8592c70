#pragma once
#include "engine/draw/Painter.h"
#include "engine/motion/FigureData.h"

/// A picture as it hangs on the bones: a strip of rows, one for most, several for a limb that bends.
struct HungPicture {
    static constexpr size_t MOST_ROWS = 8;
    size_t rows = 1;
    /// Left and right, from the top to the bottom of each row.
    std::array<Vertex, 2 * (MOST_ROWS + 1)> vertices;

    std::span<const Vertex> Corners() const { return std::span(vertices).first(2 * (rows + 1)); }
    std::span<const uint32_t> Triangles() const;
};

/// How the bones of a figure stand: its motion at a time, passing over from the motion before, with the soft
/// bones swinging after.
class FigurePose {
public:
    explicit FigurePose(const FigureData& inData) : _data(&inData), _joints(inData.bones.size()) { Reset(); }

    /// Back to how the bones are built, at once.
    void Reset();
    /// Passes from how it stands now to what Show says next.
    void Blend(float inSeconds);
    /// What Show says next is seen at once.
    void EndBlend();
    /// inSeconds have passed since the last call.
    void Show(const FigureData::Animation& inAnimation, float inTime, float inSeconds);

    /// A place on a bone, in the figure's units.
    Vec2 Point(int inBone, Vec2 inPoint = {}) const { return _joints[inBone].Point(inPoint); }
    /// A direction as it is seen from the bone.
    Vec2 FromDirection(int inBone, Vec2 inDirection) const;
    HungPicture Hang(const FigureData::Slot& inSlot, const Sprite& inSprite, Color inColor) const;

private:
    using Keys = std::array<float, FigureData::CHANNEL_COUNT>;
    static constexpr Keys AT_REST = {0, 0, 0, 1, 1};

    struct Joint {
        /// What the motion adds to the bone, and what it added when the last one was left.
        Keys keys = AT_REST, before = AT_REST;
        /// The axes turn and scale what is fixed to the bone; its stretch moves that, but doesn't stretch it
        /// as well.
        Vec2 x{1, 0}, y{0, 1}, at, stretch{1, 1};
        /// In degrees: how the motion wants it to stand, and how it stands. Soft bones lag behind.
        float wanted = 0, turn = 0;
        float lag = 0, speed = 0;

        Vec2 Direction(Vec2 inDirection) const { return x * inDirection.x + y * inDirection.y; }
        Vec2 Point(Vec2 inPoint) const { return at + Direction(inPoint * stretch); }
    };

    void Stand(float inSeconds);
    void Place(const FigureData::Bone& inBone, Joint& ioJoint, float inSeconds);
    void Swing(Joint& ioJoint, float inSoft, float inWanted, float inSeconds) const;

    const FigureData* _data;
    std::vector<Joint> _joints;
    float _blend = 0, _blendLeft = 0;
    bool _isFresh = true, _hasMoved = false;
};
