#pragma once
#include "base/KeptTogether.h"
#include "engine/Component.h"
#include "engine/draw/Material.h"
#include "engine/draw/SortingLayer.h"

class Camera;

/// The base of all that cameras see. Cameras draw the active and enabled ones in the order of their sorting
/// layer, then their order in it, then their distance (greater z first), then their age.
class Renderer : public Component, public KeptTogether<Renderer> {
public:
    const std::string& SortingLayer() const { return _sortingLayer.Name(); }
    void SetSortingLayer(std::string_view inName) { _sortingLayer = inName; }
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int inOrder) { _sortingOrder = inOrder; }

    /// None for most: they are drawn with the texture they show, mixed normally.
    const Asset<Material>& SharedMaterial() const { return _material; }
    void SetSharedMaterial(Asset<Material> inMaterial) { _material = std::move(inMaterial); }

    /// Whether a camera that sees both draws this one later. Fingers look for the topmost thing by it.
    bool Covers(const Renderer& inOther) const;

    /// The box around it in world units, whether it is seen or not.
    virtual Rect Bounds() const = 0;

    /// Derived classes list these, then their own.
    void Fields(FieldList& f) override
    {
        f("sorting_layer", _sortingLayer)("sorting_order", _sortingOrder)("material", _material);
    }

protected:
    friend class DrawingOrder;
    friend class Painter;
    friend class Canvas;
    Renderer();
    ~Renderer() override;

    virtual void Draw(Painter& inPainter) = 0;
    /// Canvases belong to one camera; all else is seen by every camera that looks at its place, unless that
    /// shows only canvases.
    virtual bool IsSeenBy(const Camera& inCamera) const;

private:
    class SortingLayer _sortingLayer;
    int _sortingOrder = 0;
    Asset<Material> _material;
    /// Among all renderers.
    size_t _place = 0;
};
