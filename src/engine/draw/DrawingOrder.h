#pragma once
#include "engine/draw/Renderer.h"

/// Knows all renderers, and which of two is drawn over the other.
class DrawingOrder {
public:
    static void Add(Renderer& inRenderer);
    static void Remove(const Renderer& inRenderer);

    /// What the camera shows, back to front. Holds until the next call.
    static std::span<Renderer* const> Of(const Camera& inCamera);
    /// Fetches the memory of those that come soon after a place in a list. They lie all over it, and waiting
    /// would be most of the work.
    static void Expect(std::span<Renderer* const> inList, size_t inPlace);
    /// Sorting layer, order and nearness in one number; the greater one is drawn later.
    static uint64_t KeyOf(const Renderer& inRenderer);
};
