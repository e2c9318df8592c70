#pragma once
#include "engine/draw/Renderer.h"

/// Knows all renderers, and which of two is drawn over the other.
class DrawingOrder {
public:
    static void Add(Renderer& inRenderer);
    static void Remove(const Renderer& inRenderer);

    /// What the camera shows, back to front. Holds until the next call.
    static std::span<Renderer* const> Of(const Camera& inCamera);
    /// Sorting layer, order and nearness in one number; the greater one is drawn later.
    static uint64_t KeyOf(const Renderer& inRenderer);
};
