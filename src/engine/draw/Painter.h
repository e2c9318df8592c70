#pragma once
#include "engine/draw/Sprite.h"

class Camera;

/// How what is drawn mixes with what lies below.
enum class EBlend { NORMAL, ADD, MULTIPLY };

/// A corner of what is drawn: its place, its point in the texture (0 to 1 from the lower left) and its
/// colour, packed by `Painter::Pack`.
struct Vertex {
    Vec2 at, uv;
    uint32_t color;
};

/// Draws one camera's picture, strictly in the order of the calls, in as few steps of the graphics card as it
/// can. Renderers get it in their `Draw`. Places are given in the space of a matrix, most often a transform's
/// world matrix; z plays no part. Colours multiply the texture's; without a texture they stand alone.
class Painter {
public:
    /// A sprite in its own size about its pivot.
    void Draw(const Sprite& inSprite, const Matrix& inSpace, Color inColor = {});
    /// A part of a texture stretched over an area: `Sprite::Part`, or {0, 0, 1, 1} for all of it.
    void Quad(const Matrix& inSpace, const Rect& inArea, const Texture* inTexture, const Rect& inPart,
              Color inColor = {});
    void Quad(const Matrix& inSpace, const Rect& inArea, Color inColor)
    {
        Quad(inSpace, inArea, nullptr, {}, inColor);
    }
    /// Triangles, three indices each, either way round.
    void Triangles(const Matrix& inSpace, std::span<const Vertex> inVertices,
                   std::span<const uint32_t> inIndices, const Texture* inTexture);

    /// Red, green, blue, alpha, ready for `Vertex`.
    static uint32_t Pack(Color inColor);

    /// Holds for all that is drawn until it is set again; each renderer starts with NORMAL.
    void SetBlend(EBlend inBlend) { _blend = inBlend; }
    /// The same for a colour that multiplies all others; each renderer starts with white. Canvases fade and grey with
    /// it whatever lies on them.
    void SetTint(Color inTint) { _tint = inTint; }

    /// Until EndClip only what lies in the area is drawn. Costs no drawing step. Clips nest.
    void BeginClip(const Matrix& inSpace, const Rect& inArea);
    void EndClip();

    /// What is drawn between BeginMask and UseMask is not seen: it makes a shape, of all pixels at least half
    /// opaque. From there to EndMask only what lies inside the shape is drawn, or only what lies outside of
    /// it. Masks nest.
    enum EMask { INSIDE, OUTSIDE };
    void BeginMask(EMask inMask);
    void UseMask();
    void EndMask();

    const Camera& ViewedBy() const { return *_camera; }
    /// What the camera sees, in world units.
    const Rect& View() const { return _view; }
    /// Pixels on the screen for a unit of the world.
    float PixelsPerUnit() const { return _pixelsPerUnit; }

private:
    friend class Gpu;
    const Camera* _camera = nullptr;
    Rect _view;
    float _pixelsPerUnit = 1;
    EBlend _blend = EBlend::NORMAL;
    Color _tint;
};
