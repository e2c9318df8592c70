#pragma once
#include "engine/draw/Mesh.h"
#include "engine/draw/Painter.h"

/// A map of the plane: where its two units and its origin come to lie.
struct Plane {
    Vec2 x{1, 0}, y{0, 1}, at;

    Plane() = default;
    Plane(Vec2 inX, Vec2 inY, Vec2 inAt) : x(inX), y(inY), at(inAt) {}
    explicit Plane(const Matrix& inSpace) : x(inSpace.x.XY()), y(inSpace.y.XY()), at(inSpace.at.XY()) {}

    Vec2 Point(Vec2 inPoint) const { return Direction(inPoint) + at; }
    Vec2 Direction(Vec2 inPoint) const { return x * inPoint.x + y * inPoint.y; }
    friend Plane operator*(const Plane& inOuter, const Plane& inInner)
    {
        return {inOuter.Direction(inInner.x), inOuter.Direction(inInner.y), inOuter.Point(inInner.at)};
    }
};

/// What a frame asks of the graphics card: corners, triangles between them, and the steps that draw these.
struct Recording {
    struct Step {
        /// Everything after CAMERA goes to its target.
        enum EKind : uint8_t { CAMERA, TRIANGLES, MESH, CLEAR_MASKS };
        EKind kind;
        EBlend blend = EBlend::NORMAL;

        /// Masks are bits of the stencil: what is drawn has to find these values in these bits, and a shape
        /// sets its own in place of being seen.
        uint8_t maskBits = 0, maskValues = 0, maskToSet = 0;

        /// One for all its triangles: choosing among several costs time for every pixel, at least without a
        /// graphics card.
        const Texture* texture = nullptr;
        /// A run of the recording's indices.
        uint32_t first = 0, count = 0;

        /// Its corners take the place of the recording's.
        const Mesh* mesh = nullptr;
        /// From a mesh to the world; from the world to a camera's picture of -1 to 1.
        Plane place;

        /// None is the screen. The background is filled in when it is not transparent.
        const Texture* target = nullptr;
        Rect area;
        Color background;
    };

    std::vector<Step> steps;
    /// Only the first ones count: the lists never shrink, so that a steady frame allocates nothing.
    std::vector<Vertex> corners;
    std::vector<uint32_t> indices;
    uint32_t cornerCount = 0, indexCount = 0;

    void Clear()
    {
        steps.clear();
        cornerCount = indexCount = 0;
    }
};
