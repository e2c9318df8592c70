#pragma once
#include "engine/draw/Sprite.h"

class Camera;
class Mesh;
struct Recording;

/// How what is drawn mixes with what lies below.
enum class EBlend : uint8_t { NORMAL, ADD, MULTIPLY };

/// A corner of what is drawn: its place, its point in the texture (0 to 1 from the lower left) and its
/// colour, packed by `Painter::Pack`.
struct Vertex {
    Vec2 at, uv;
    uint32_t color;
};

/// Draws a camera's picture, strictly in the order of the calls, in as few steps of the graphics card as it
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
    /// One part of a mesh.
    void Draw(const Mesh& inMesh, size_t inPart, const Matrix& inSpace, const Texture* inTexture);

    /// Red, green, blue, alpha, ready for `Vertex`.
    static uint32_t Pack(Color inColor);

    /// Holds for all that is drawn until it is set again; each renderer starts with that of its material.
    void SetBlend(EBlend inBlend);
    /// The same for a colour that multiplies all others; each renderer starts with white. Canvases fade and
    /// grey with it whatever lies on them.
    void SetTint(Color inTint);

    /// Until EndClip only what lies in the area is drawn. Costs no drawing step. Clips nest.
    void BeginClip(const Matrix& inSpace, const Rect& inArea);
    void EndClip();

    /// What is drawn between BeginMask and UseMask is not seen: it makes a shape, of all pixels at least half
    /// opaque. From there to EndMask only what lies inside the shape is drawn, or only what lies outside of
    /// it. Masks nest, up to eight.
    enum EMask { INSIDE, OUTSIDE };
    void BeginMask(EMask inMask);
    void UseMask();
    void EndMask();

    /// What the camera sees, in world units.
    const Rect& View() const { return _view; }
    /// Pixels on the screen for a unit of the world.
    float PixelsPerUnit() const { return _pixelsPerUnit; }

    /// Draws all that the cameras show, those with a target of their own first.
    static const Recording& DrawScene();

private:
    explicit Painter(Recording& outRecording) : _recording(outRecording) {}
    void DrawView(const Camera& inCamera);

    /// A rectangle as it comes to lie in the world.
    struct Patch;
    void AddQuad(const Patch& inPatch, const Texture* inTexture, const Rect& inPart, Color inColor);

    /// Room for more corners and indices that are drawn with a texture.
    struct Room;
    Room Add(const Texture* inTexture, size_t inCorners, size_t inIndices);
    void Close(const Room& inRoom);
    void ClipAway(const Room& inRoom);

    /// The half of the plane where x * normal.x + y * normal.y + distance is not negative.
    struct Half {
        Vec2 normal;
        float distance;
    };
    struct Mask {
        uint8_t bit;
        EMask kind;
    };

    Recording& _recording;
    Rect _view;
    float _pixelsPerUnit = 1;
    EBlend _blend = EBlend::NORMAL;
    /// The factor multiplies all colours: it is the tint, without its alpha when colours only add.
    uint32_t _tint = ~0u, _factor = ~0u;

    std::vector<Half> _clips;
    std::vector<Mask> _masks;
    uint8_t _maskBits = 0, _maskValues = 0, _maskToSet = 0, _usedMaskBits = 0;
};
