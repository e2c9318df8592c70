#pragma once
#include "base/Event.h"
#include "engine/Component.h"
#include "engine/draw/SortingLayer.h"
#include "engine/draw/Texture.h"

/// Looks along z at the world, without perspective. What it sees is drawn over what cameras of a lower order
/// drew.
class Camera : public Component {
public:
    Camera();
    /// The active camera that is tagged "MainCamera", or the first active one. None when there is none.
    static Ref<Camera> Main();
    /// All active ones: those with a target first, then by their order. Holds until the next call.
    static const std::vector<Ref<Camera>>& InDrawingOrder();

    /// Half the height of what it sees, in world units: on a narrow screen more than was set, when the
    /// template names a width that stays in view.
    float OrthographicSize() const { return std::max(_size, _width / 2 / Aspect()); }
    void SetOrthographicSize(float inSize) { _size = inSize; }
    /// Width by height of its picture.
    float Aspect() const;
    /// From its own space, without scale, to the world.
    Matrix Place() const;
    /// What it sees, in world units; a turned camera sees a part of it.
    Rect View() const;

    /// Screen points are pixels from the lower left corner of the screen, or of the target. Viewport points
    /// go from 0 to 1 over this camera's picture. z is the distance from the camera: a point that goes there
    /// and back is the same.
    Vec3 ScreenToWorld(Vec3 inPoint) const;
    Vec3 WorldToScreen(Vec3 inPoint) const;
    Vec3 ViewportToWorld(Vec3 inPoint) const;
    Vec3 WorldToViewport(Vec3 inPoint) const;
    Vec3 ScreenToViewport(Vec3 inPoint) const;
    Vec3 ViewportToScreen(Vec3 inPoint) const;

    /// The part of the screen that it draws on, 0 to 1.
    const Rect& Viewport() const { return _viewport; }
    void SetViewport(const Rect& inPart) { _viewport = inPart; }
    /// Its picture in pixels.
    Rect PixelArea() const;

    /// Filled in before it draws; an alpha of 0 leaves what lies below.
    Color Background() const { return _background; }
    void SetBackground(Color inColor) { _background = inColor; }
    /// Draws into a texture (`Texture::Target`) in place of the screen; none for the screen.
    const Asset<Texture>& Target() const { return _target; }
    void SetTarget(Asset<Texture> inTarget) { _target = std::move(inTarget); }
    /// Shows only this sorting layer; "" for all that have a place on the screen.
    void SetOnlyLayer(std::string_view inName) { _onlyLayer = inName; }
    bool Shows(const SortingLayer& inLayer) const
    {
        return _onlyLayer.empty() ? inLayer.IsOnScreen() : inLayer.Name() == _onlyLayer;
    }
    /// Shows nothing but the canvases that belong to it, as the camera above all others does.
    void SetOnlyCanvases(bool inIsOn) { _showsOnlyCanvases = inIsOn; }
    bool ShowsOnlyCanvases() const { return _showsOnlyCanvases; }
    int Order() const { return _order; }
    void SetOrder(int inOrder) { _order = inOrder; }

    /// Raised before it draws: the last moment to change what it draws, or how.
    Event<> BeforeDrawing;

    void Fields(FieldList& f) override;

private:
    Vec2 HalfView() const;

    float _size = 320, _width = 0;
    Color _background{0, 0, 0, 0};
    Rect _viewport{0, 0, 1, 1};
    std::string _onlyLayer;
    bool _showsOnlyCanvases = false;
    int _order = 0;
    Asset<Texture> _target;
};
