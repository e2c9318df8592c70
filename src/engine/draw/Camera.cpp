#include "engine/draw/Camera.h"
#include "engine/SceneObject.h"
#include "engine/draw/Screen.h"

COMPONENT(Camera);

namespace {
// In the order of their creation.
auto& All()
{
    static auto& cameras = *new std::vector<Ref<Camera>>;
    std::erase(cameras, nullptr);
    return cameras;
}
} // namespace

Camera::Camera()
{
    All().push_back(this);
}

void Camera::Fields(FieldList& f)
{
    f("size", _size)("width", _width)("background", _background)("viewport", _viewport)("order", _order);
    f("only", _onlyLayer)("only_canvases", _showsOnlyCanvases);
}

Ref<Camera> Camera::Main()
{
    Ref<Camera> first;
    for (const auto& camera : All())
        if (camera->IsActiveAndEnabled() && !camera->_showsOnlyCanvases) {
            if (camera->sceneObject().Tag() == "MainCamera")
                return camera;
            if (!first)
                first = camera;
        }
    return first;
}

const std::vector<Ref<Camera>>& Camera::InDrawingOrder()
{
    static auto& cameras = *new std::vector<Ref<Camera>>;
    cameras = All();
    std::erase_if(cameras, [](auto& each) { return !each->IsActiveAndEnabled(); });
    // By insertion: they are few, and mostly stand in order.
    const auto rank = [](auto& inCamera) { return std::pair(!inCamera->_target, inCamera->_order); };
    for (auto place = cameras.begin(); place != cameras.end(); ++place)
        std::rotate(std::upper_bound(cameras.begin(), place, *place,
                                     [&](auto& inA, auto& inB) { return rank(inA) < rank(inB); }),
                    place, place + 1);
    return cameras;
}

Rect Camera::PixelArea() const
{
    const float width = _target ? _target->Width() : Screen::Width();
    const float height = _target ? _target->Height() : Screen::Height();
    return {_viewport.x * width, _viewport.y * height, _viewport.width * width, _viewport.height * height};
}

float Camera::Aspect() const
{
    const Rect area = PixelArea();
    return area.height > 0 ? area.width / area.height : 1;
}

Matrix Camera::Place() const
{
    return Matrix::Of(transform().Position(), transform().Angles(), {1, 1, 1});
}

Vec2 Camera::HalfView() const
{
    const float height = OrthographicSize();
    return {height * Aspect(), height};
}

Rect Camera::View() const
{
    const Vec2 half = HalfView();
    return Place().Around({-half.x, -half.y, 2 * half.x, 2 * half.y});
}

Vec3 Camera::ViewportToWorld(Vec3 inPoint) const
{
    const Vec2 half = HalfView();
    return Place().Point({(inPoint.x * 2 - 1) * half.x, (inPoint.y * 2 - 1) * half.y, inPoint.z});
}

Vec3 Camera::WorldToViewport(Vec3 inPoint) const
{
    const Vec3 point = Place().Inverse().Point(inPoint);
    const Vec2 half = HalfView();
    return {(point.x / half.x + 1) / 2, (point.y / half.y + 1) / 2, point.z};
}

Vec3 Camera::ScreenToViewport(Vec3 inPoint) const
{
    const Rect area = PixelArea();
    return {(inPoint.x - area.x) / area.width, (inPoint.y - area.y) / area.height, inPoint.z};
}

Vec3 Camera::ViewportToScreen(Vec3 inPoint) const
{
    const Rect area = PixelArea();
    return {area.x + inPoint.x * area.width, area.y + inPoint.y * area.height, inPoint.z};
}

Vec3 Camera::ScreenToWorld(Vec3 inPoint) const
{
    return ViewportToWorld(ScreenToViewport(inPoint));
}

Vec3 Camera::WorldToScreen(Vec3 inPoint) const
{
    return ViewportToScreen(WorldToViewport(inPoint));
}
