#pragma once
#include "engine/SceneObject.h"
#include "engine/draw/Renderer.h"

class Camera;
struct Look;

/// A sheet with interface elements. It fills what a camera sees, or lies above all cameras; its units are
/// those of the design screen, whatever the size and shape of the real one. Its object must have a rectangle.
///
/// A canvas below another one draws with it, unless it has a sorting of its own: so a button is lifted above
/// a dimmed screen by giving it a canvas.
class Canvas : public Renderer {
public:
    /// The camera whose picture it fills: the main camera when nothing else was said. None: it lies above all
    /// cameras.
    Ref<Camera> ViewCamera() const;
    void SetViewCamera(Ref<Camera> inCamera);

    /// Which side of the screen the design's size is fitted to: 0 the width, 1 the height. FIT leaves all of
    /// the design on the screen.
    static constexpr float FIT = -1;
    void SetMatch(float inMatch) { _match = inMatch; }

    /// For canvases below others: whether the sorting layer and order count.
    bool OverridesSorting() const { return _overridesSorting; }
    void SetOverridesSorting(bool inOverrides) { _overridesSorting = inOverrides; }

    /// While false, fingers go through it.
    bool TakesHits() const { return _takesHits; }
    void SetTakesHits(bool inTakesHits) { _takesHits = inTakesHits; }

    /// The topmost object that a finger at this pixel of the screen touches; none when there is none.
    static Ref<SceneObject> ObjectAt(Vec2 inPixel);
    /// The point of an element on this canvas, in its own units, that lies at a pixel of the screen.
    Vec2 PointOn(const Transform& inElement, Vec2 inPixel) const;
    /// The pixels that an element on this canvas takes up.
    Rect PixelsOf(const RectTransform& inElement) const;

    Rect Bounds() const override;
    void Fields(FieldList& f) override;

protected:
    void OnCreate() override { Place(); }
    void OnShow() override;
    void OnHide() override;
    void Draw(Painter& inPainter) override;
    bool IsSeenBy(const Camera& inCamera) const override;

private:
    static void PlaceAll();
    void Place();
    /// The canvas that this one lies on; none for one that fills the screen.
    Ref<Canvas> Below() const;
    /// The camera that shows it; none while there is none.
    Ref<Camera> Viewer() const;

    bool DrawObject(Painter& inPainter, const SceneObject& inObject, Look inLook) const;
    void DrawChildren(Painter& inPainter, const SceneObject& inObject, const Look& inLook) const;
    bool IsApart(const Canvas& inOther) const;
    const SceneObject* Touched(const SceneObject& inObject, Vec3 inPoint) const;

    /// The name of the camera's object; "" is the main camera, "none" lies above all.
    std::string _cameraName;
    mutable Ref<Camera> _camera;
    float _match = FIT;
    bool _overridesSorting = false, _takesHits = true;

    static const bool IS_IN_FRAME;
};
