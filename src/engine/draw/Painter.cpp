/*
 * Turns the draw calls of renderers into a Recording: lists of corners and indices, and steps that
 * each draw a run of indices. DrawView puts down a CAMERA step and then lets each renderer draw.
 * Corners are moved to world space and tinted here, so that calls alike in texture, masks and
 * mixing can join one step. Such a call gets room from Add, fills it and ends with Close, which
 * cuts it along the open clips. Large settled meshes can skip this and get a MESH step of their
 * own.
 */
#include "engine/draw/Painter.h"
#include "engine/FrameLoop.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawingOrder.h"
#include "engine/draw/Glyphs.h"
#include "engine/draw/Recording.h"

using Step = Recording::Step;

// The pointers hold only until the lists grow again, so a room is filled and closed before the
// next Add.
struct Painter::Room {
    Vertex* corners;
    uint32_t* indices;
    /// The number of the first corner.
    uint32_t first;
};

struct Painter::Patch {
    Vec2 at, across, up;

    Patch(const Matrix& inSpace, const Rect& inArea)
        : at(Plane(inSpace).Point({inArea.x, inArea.y})), across(inSpace.x.XY() * inArea.width),
          up(inSpace.y.XY() * inArea.height)
    {
    }
    /// Less than 0 when it is mirrored.
    float SignedArea() const { return across.x * up.y - across.y * up.x; }
    bool IsBeside(const Rect& inView) const
    {
        // All distances are doubled, which saves halving: in a view 10 wide, an upright square 2
        // wide is beside it once its centre is more than 6 away. A turned patch counts with the
        // upright box around it.
        const Vec2 twiceOffCenter = (at - inView.Center()) * 2 + across + up;
        return std::abs(twiceOffCenter.x) > inView.width + std::abs(across.x) + std::abs(up.x) ||
               std::abs(twiceOffCenter.y) > inView.height + std::abs(across.y) + std::abs(up.y);
    }
};

namespace {
// A mesh that stays as it is and has more indices than this keeps its corners on the graphics card, and only
// what is in view of it is drawn.
constexpr size_t LARGE_MESH = 600;
constexpr std::array<uint32_t, 6> QUAD = {0, 1, 2, 0, 2, 3};
constexpr uint32_t ALPHA_BITS = 0xff000000;

template <class T> T* Extend(std::vector<T>& ioList, uint32_t& ioCount, size_t inMore)
{
    // The list's size is only room; ioCount says what is in use. Growing moves the list, and
    // earlier pointers into it go stale.
    if (ioCount + inMore > ioList.size())
        ioList.resize((ioCount + inMore) * 2);
    T* first = ioList.data() + ioCount;
    ioCount += uint32_t(inMore);
    return first;
}

uint32_t MixPacked(uint32_t inFrom, uint32_t inTo, float inPart)
{
    uint32_t mixed = 0;
    for (int shift = 0; shift < 32; shift += 8)
        mixed |= uint32_t(Lerp(float(inFrom >> shift & 0xff), float(inTo >> shift & 0xff), inPart) + 0.5f)
                 << shift;
    return mixed;
}

uint32_t Tinted(uint32_t inColor, uint32_t inTint)
{
    if (inTint == ~0u)
        return inColor;
    uint32_t product = 0;
    // Adding 127 rounds to the nearest: 200 by 128 is 25600, and 25727 / 255 gives 100.
    for (int shift = 0; shift < 32; shift += 8)
        product |= ((inColor >> shift & 0xff) * (inTint >> shift & 0xff) + 127) / 255 << shift;
    return product;
}

bool IsGone(const Texture* inTexture)
{
    return inTexture && inTexture->IsFree();
}

bool MixesLike(EBlend inA, EBlend inB)
{
    // NORMAL and ADD are one to the graphics card: colours that only add are normal ones with an alpha of 0.
    return (inA == EBlend::MULTIPLY) == (inB == EBlend::MULTIPLY);
}
} // namespace

const Recording& Painter::DrawScene()
{
    // Both live on from frame to frame, so the lists keep their room. The result holds until the
    // next call clears it.
    static auto& recording = *new Recording;
    static auto& painter = *new Painter(recording);
    recording.Clear();
    Glyphs::BeginFrame();
    for (const auto& camera : Camera::InDrawingOrder())
        if (camera) {
            FrameLoop::Guard([&] { camera->BeforeDrawing(); });
            // Tested again because BeforeDrawing has run in between and may have switched the
            // camera off.
            if (camera && camera->IsActiveAndEnabled())
                painter.DrawView(*camera);
        }
    return recording;
}

void Painter::DrawView(const Camera& inCamera)
{
    const Rect area = inCamera.PixelArea();
    _view = inCamera.View();
    _pixelsPerUnit = area.height / (2 * inCamera.OrthographicSize());

    _maskBits = _maskValues = _maskToSet = 0;
    // Cameras before this one may have left masks. All bits count as used, so that the first mask clears
    // them; most pictures have no mask, and clear nothing.
    _usedMaskBits = 0xff;
    Step begin{Step::CAMERA};
    const float size = inCamera.OrthographicSize();
    // First into the camera's own space, then scaled so that its edges lie at -1 and 1: with a
    // size of 5 and an aspect of 2, a point 10 right and 5 up of the centre lands on (1, 1).
    begin.place =
        Plane({1 / (size * inCamera.Aspect()), 0}, {0, 1 / size}, {}) * Plane(inCamera.Place().Inverse());
    begin.target = inCamera.Target().Get();
    begin.area = area;
    begin.background = inCamera.Background();
    // Has to come before any renderer draws: Add looks at the last step, and this one keeps it
    // from joining triangles to those of the camera before.
    _recording.steps.push_back(begin);

    for (Renderer* renderer : DrawingOrder::Of(inCamera)) {
        const auto& material = renderer->SharedMaterial();
        // Set before SetBlend, which works out the factor from it.
        _tint = ~0u;
        SetBlend(material ? material->Blend() : EBlend::NORMAL);
        FrameLoop::Guard([&] { renderer->Draw(*this); });
        // Clips and masks that a renderer left open must not reach into the next one.
        _clips.clear();
        while (!_masks.empty())
            EndMask();
    }
}

void Painter::SetBlend(EBlend inBlend)
{
    _blend = inBlend;
    // Packed colours are already multiplied by their alpha, so without it they still add their
    // light but dim nothing below.
    _factor = inBlend == EBlend::ADD ? _tint & ~ALPHA_BITS : _tint;
}

void Painter::SetTint(Color inTint)
{
    _tint = Pack(inTint);
    SetBlend(_blend);
}

uint32_t Painter::Pack(Color inColor)
{
    if (inColor == Color())
        return ~0u;
    const auto byte = [](float inPart) { return uint32_t(std::clamp(inPart, 0.0f, 1.0f) * 255 + 0.5f); };
    const float alpha = std::clamp(inColor.a, 0.0f, 1.0f);
    // Half opaque red, (1, 0, 0, 0.5), gets 128 in both its red and its alpha byte and becomes
    // 0x80000080.
    return byte(inColor.r * alpha) | byte(inColor.g * alpha) << 8 | byte(inColor.b * alpha) << 16 |
           byte(alpha) << 24;
}

// ---- Drawing

void Painter::Draw(const Sprite& inSprite, const Matrix& inSpace, Color inColor)
{
    Quad(inSpace, inSprite.Bounds(), inSprite.GetTexture().Get(), inSprite.Part(), inColor);
}

void Painter::Quad(const Matrix& inSpace, const Rect& inArea, const Texture* inTexture, const Rect& inPart,
                   Color inColor)
{
    if (const Patch patch(inSpace, inArea); !IsGone(inTexture) && !patch.IsBeside(_view))
        AddQuad(patch, inTexture, inPart, inColor);
}

void Painter::Triangles(const Matrix& inSpace, std::span<const Vertex> inVertices,
                        std::span<const uint32_t> inIndices, const Texture* inTexture)
{
    if (IsGone(inTexture) || inIndices.empty())
        return;
    const Plane place(inSpace);
    const Room room = Add(inTexture, inVertices.size(), inIndices.size());
    for (size_t i = 0; i < inVertices.size(); ++i) {
        const Vertex& vertex = inVertices[i];
        room.corners[i] = {place.Point(vertex.at), vertex.uv, Tinted(vertex.color, _factor)};
    }
    for (size_t i = 0; i < inIndices.size(); ++i)
        room.indices[i] = room.first + inIndices[i];
    Close(room);
}

void Painter::Draw(const Mesh& inMesh, size_t inPart, const Matrix& inSpace, const Texture* inTexture)
{
    const auto& triangles = inMesh.Triangles(inPart);
    if (IsGone(inTexture) || triangles.empty())
        return;
    // Clips and tints change the corners themselves, which can't be done to those on the graphics
    // card. ADD takes the alpha out of the factor, so it always goes the other way too.
    if (triangles.size() > LARGE_MESH && inMesh.IsSettled() && _clips.empty() && _factor == ~0u) {
        Step step{Step::MESH, _blend, _maskBits, _maskValues, _maskToSet};
        step.texture = inTexture;
        // Only a pointer: the mesh has to outlive the use of the recording.
        step.mesh = &inMesh;
        step.place = Plane(inSpace);
        step.first = _recording.indexCount;
        // The view is taken into the mesh's space to choose the runs. Their indices still count
        // from the mesh's own corners, while Triangles shifts its indices by the room's first
        // corner.
        inMesh.ForEachRunIn(inPart, inSpace.Inverse().Around(_view), [this](std::span<const uint32_t> inRun) {
            std::ranges::copy(inRun, Extend(_recording.indices, _recording.indexCount, inRun.size()));
        });
        step.count = _recording.indexCount - step.first;
        _recording.steps.push_back(step);
    } else {
        Triangles(inSpace, inMesh.Corners(), triangles, inTexture);
    }
}

void Painter::AddQuad(const Patch& inPatch, const Texture* inTexture, const Rect& inPart, Color inColor)
{
    const auto& [at, across, up] = inPatch;
    const Room room = Add(inTexture, 4, 6);
    const uint32_t color = Tinted(Pack(inColor), _factor);
    const float right = inPart.x + inPart.width, top = inPart.y + inPart.height;
    room.corners[0] = {at, {inPart.x, inPart.y}, color};
    room.corners[1] = {at + up, {inPart.x, top}, color};
    room.corners[2] = {at + up + across, {right, top}, color};
    room.corners[3] = {at + across, {right, inPart.y}, color};
    for (size_t i = 0; i < QUAD.size(); ++i)
        room.indices[i] = room.first + QUAD[i];
    Close(room);
}

Painter::Room Painter::Add(const Texture* inTexture, size_t inCorners, size_t inIndices)
{
    // Only the last step is looked at: joining an earlier one would draw these triangles below
    // what came after it.
    const Step& last = _recording.steps.back();
    if (last.kind != Step::TRIANGLES || last.texture != inTexture || !MixesLike(last.blend, _blend) ||
        last.maskBits != _maskBits || last.maskValues != _maskValues || last.maskToSet != _maskToSet) {
        Step next{Step::TRIANGLES, _blend, _maskBits, _maskValues, _maskToSet, inTexture};
        next.first = _recording.indexCount;
        _recording.steps.push_back(next);
    }
    const uint32_t first = _recording.cornerCount;
    Vertex* corners = Extend(_recording.corners, _recording.cornerCount, inCorners);
    uint32_t* indices = Extend(_recording.indices, _recording.indexCount, inIndices);
    return {corners, indices, first};
}

void Painter::Close(const Room& inRoom)
{
    // Cutting changes the number of indices, so it comes before the count. The count runs from the
    // step's start to the end of the list, which also covers rooms that joined the step earlier.
    if (!_clips.empty())
        ClipAway(inRoom);
    Step& step = _recording.steps.back();
    step.count = _recording.indexCount - step.first;
}

// ---- Clips

void Painter::BeginClip(const Matrix& inSpace, const Rect& inArea)
{
    const Patch patch(inSpace, inArea);
    const auto& [at, across, up] = patch;
    // Two borders along each side; which half is inside depends on whether the space is mirrored.
    const float turn = patch.SignedArea();
    // The depth is 0 on the border through the point. Normals need no length of 1, as only signs
    // and ratios of depths are used.
    const auto add = [&](Vec2 inNormal, Vec2 inPoint) {
        _clips.push_back({inNormal, -(inNormal.x * inPoint.x + inNormal.y * inPoint.y)});
    };
    const float side = turn < 0 ? -1 : 1;
    if (turn == 0) {
        // Nothing lies in an empty area.
        for (int i = 0; i < 4; ++i)
            _clips.push_back({{0, 0}, -1});
        return;
    }
    // For an area 2 wide and 1 high at the origin, acrossNormal is (0, 2), and its two halves keep
    // y >= 0 and y <= 1.
    const Vec2 acrossNormal = Vec2{-across.y, across.x} * side, upNormal = Vec2{up.y, -up.x} * side;
    add(acrossNormal, at);
    add(acrossNormal * -1, at + up);
    add(upNormal, at);
    add(upNormal * -1, at + across);
}

void Painter::EndClip()
{
    // Each clip has put down four halves, an empty area too, so the last four belong to the
    // innermost.
    _clips.resize(_clips.size() - 4);
}

// Cuts the triangles that were added last along the borders of the clips.
void Painter::ClipAway(const Room& inRoom)
{
    // Kept as a number because the pointer goes stale when the list grows further down.
    const uint32_t firstIndex = uint32_t(inRoom.indices - _recording.indices.data());
    const uint32_t cornerCount = _recording.cornerCount - inRoom.first;
    const auto depth = [](const Half& inHalf, Vec2 inPoint) {
        return inHalf.normal.x * inPoint.x + inHalf.normal.y * inPoint.y + inHalf.distance;
    };
    bool isCut = false;
    // If all corners lie outside one border, no triangle can reach in, and the whole room is given
    // back. If all lie inside every border, the triangles stay untouched.
    for (const Half& half : _clips) {
        uint32_t inside = 0;
        for (uint32_t i = 0; i < cornerCount; ++i)
            inside += depth(half, inRoom.corners[i].at) >= 0;
        if (inside == 0) {
            _recording.cornerCount = inRoom.first;
            _recording.indexCount = firstIndex;
            return;
        }
        isCut |= inside < cornerCount;
    }
    if (!isCut)
        return;

    // The cut triangles are written over the same run of indices, so the old ones are set aside
    // first. The old corners stay in the list, for later triangles still read them.
    static auto& source = *new std::vector<uint32_t>;
    source.assign(_recording.indices.begin() + firstIndex,
                  _recording.indices.begin() + _recording.indexCount);
    _recording.indexCount = firstIndex;
    static auto& piece = *new std::vector<Vertex>;
    static auto& rest = *new std::vector<Vertex>;
    for (size_t i = 0; i < source.size(); i += 3) {
        piece.clear();
        for (size_t k = 0; k < 3; ++k)
            piece.push_back(_recording.corners[source[i + k]]);
        // Each half cuts what the one before it left over. A triangle that loses one tip becomes a
        // piece of four corners.
        for (const Half& half : _clips) {
            rest.clear();
            for (size_t k = 0; k < piece.size(); ++k) {
                const Vertex &from = piece[k], &to = piece[(k + 1) % piece.size()];
                const float fromDepth = depth(half, from.at), toDepth = depth(half, to.at);
                if (fromDepth >= 0)
                    rest.push_back(from);
                if ((fromDepth >= 0) == (toDepth >= 0))
                    continue;
                // From depth 3 to depth -1 the border is crossed at 3 / 4 of the way. Just one of
                // the two is negative here, so the difference is never 0.
                const float part = fromDepth / (fromDepth - toDepth);
                rest.push_back({Lerp(from.at, to.at, part), Lerp(from.uv, to.uv, part),
                                MixPacked(from.color, to.color, part)});
            }
            piece.swap(rest);
        }
        if (piece.size() < 3)
            continue;
        const uint32_t first = _recording.cornerCount;
        std::copy(piece.begin(), piece.end(),
                  Extend(_recording.corners, _recording.cornerCount, piece.size()));
        // A piece is still convex, so a fan from its first corner fills it: five corners make
        // three triangles and nine indices.
        uint32_t* indices = Extend(_recording.indices, _recording.indexCount, (piece.size() - 2) * 3);
        for (uint32_t k = 2; k < piece.size(); ++k) {
            *indices++ = first;
            *indices++ = first + k - 1;
            *indices++ = first + k;
        }
    }
}

// ---- Masks

void Painter::BeginMask(EMask inMask)
{
    if (_maskToSet)
        throw std::logic_error("a mask can't begin within the shape of another");
    if (_usedMaskBits == 0xff) {
        // The shapes of masks that have ended make room.
        _recording.steps.push_back({Step::CLEAR_MASKS, EBlend::NORMAL, uint8_t(~_maskBits)});
        // Masks still open keep their bits: with _maskBits at 3, the other six are cleared and
        // free again.
        _usedMaskBits = _maskBits;
    }
    // The lowest bit not in use: 5 is 101 in binary, so 2 is next. With all eight in use the sum
    // leaves the byte and the result is 0.
    const uint8_t bit = uint8_t(~_usedMaskBits & (_usedMaskBits + 1));
    if (!bit)
        throw std::length_error("masks nest too deeply");
    _usedMaskBits |= bit;
    _masks.push_back({bit, inMask});
    _maskToSet = bit;
}

void Painter::UseMask()
{
    const Mask& mask = _masks.back();
    _maskToSet = 0;
    _maskBits |= mask.bit;
    // For OUTSIDE the bit is checked too but has to be 0, as it is where the shape was not drawn.
    if (mask.kind == INSIDE)
        _maskValues |= mask.bit;
}

void Painter::EndMask()
{
    const uint8_t bit = _masks.back().bit;
    _masks.pop_back();
    // Also ends a shape that never got to UseMask, as can happen when DrawView closes what was
    // left open.
    _maskToSet = 0;
    // The bit stays in _usedMaskBits, for the shape remains in the stencil until a CLEAR_MASKS
    // step.
    _maskBits &= ~bit;
    _maskValues &= ~bit;
}
