#include "engine/interface/Canvas.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/interface/CanvasPart.h"

COMPONENT(Canvas);

namespace {
constexpr std::string_view DRAWN_BY_CANVAS = "Canvas", ABOVE_ALL = "none";

std::vector<Ref<Canvas>> SHOWN;
Ref<Camera> TOP_CAMERA;

// Canvases above all cameras have a camera of their own, in whose world a unit is a pixel.
Ref<Camera> TopCamera()
{
    if (!TOP_CAMERA) {
        SceneObject& object = SceneObject::Create("[TopCamera]");
        object.KeepAcrossScenes();
        TOP_CAMERA = object.AddComponent<Camera>();
        TOP_CAMERA->SetOnlyCanvases(true);
        TOP_CAMERA->SetOrder(INT_MAX);
    }
    const Vec2 middle = Vec2{float(Screen::Width()), float(Screen::Height())} / 2;
    TOP_CAMERA->SetOrthographicSize(middle.y);
    TOP_CAMERA->transform().SetLocalPosition(middle);
    return TOP_CAMERA;
}

// What a canvas finds on an object. Drawing runs no code of the game, so nothing of it can vanish meanwhile.
struct Parts {
    explicit Parts(const SceneObject& inObject)
    {
        for (const auto& component : inObject.Components()) {
            if (auto* part = dynamic_cast<CanvasPart*>(component.get())) {
                if (component->IsEnabled() && count < own.size())
                    own[count++] = part;
            } else if (auto* found = dynamic_cast<Renderer*>(component.get())) {
                renderer = found;
                canvas = dynamic_cast<Canvas*>(found);
            }
        }
    }
    auto begin() const { return own.begin(); }
    auto end() const { return own.begin() + count; }
    template <class T> const T* Get(CanvasPart::EKind inKind) const
    {
        const auto found = std::find_if(begin(), end(), [&](auto* each) { return each->kind == inKind; });
        return found == end() ? nullptr : static_cast<const T*>(*found);
    }

    std::array<CanvasPart*, 8> own;
    size_t count = 0;
    Renderer* renderer = nullptr;
    const Canvas* canvas = nullptr;
};
} // namespace

// ---- Its place

const bool Canvas::IS_IN_FRAME =
    (FrameLoop::Phase(FrameLoop::LATE_UPDATE).Add(Callback<>::Free(&Canvas::PlaceAll)), true);

void Canvas::Fields(FieldList& f)
{
    Renderer::Fields(f);
    f("camera", _cameraName)("match", _match)("overrides_sorting", _overridesSorting)("hits", _takesHits);
}

void Canvas::OnShow()
{
    SHOWN.push_back(this);
    Place();
}

void Canvas::OnHide()
{
    std::erase(SHOWN, Ref<Canvas>(this));
}

void Canvas::PlaceAll()
{
    for (const auto& canvas : SHOWN)
        canvas->Place();
}

void Canvas::Place()
{
    const auto camera = Below() ? nullptr : Viewer();
    if (!camera)
        return;
    const Rect pixels = camera->PixelArea(), view = camera->View();
    const Vec2 fits = {pixels.width / Screen::DESIGN.x, pixels.height / Screen::DESIGN.y};
    const float pixelsPerUnit = _match == FIT ? std::min(fits.x, fits.y) : Lerp(fits.x, fits.y, _match);
    const Vec2 size = Vec2{pixels.width, pixels.height} / pixelsPerUnit;
    const float scale = view.height / size.y;

    RectTransform& rect = sceneObject().rectTransform();
    if (rect.Size() != size)
        rect.SetSize(size);
    if (rect.LocalScale().x != scale)
        rect.SetLocalScale(scale);
    if (const Vec3 place(view.Center() + (rect.Pivot() - Vec2{0.5f, 0.5f}) * size * scale, rect.Position().z);
        rect.Position() != place)
        rect.SetPosition(place);
}

Ref<Canvas> Canvas::Below() const
{
    const auto parent = sceneObject().Parent();
    return parent ? parent->GetComponentAbove<Canvas>() : nullptr;
}

Ref<Camera> Canvas::ViewCamera() const
{
    if (const auto below = Below())
        return below->ViewCamera();
    if (!_camera && _cameraName != ABOVE_ALL) {
        const auto object = _cameraName.empty() ? nullptr : Scenes::FindObject(_cameraName);
        _camera = object ? object->GetComponent<Camera>() : Camera::Main();
    }
    return _camera;
}

void Canvas::SetViewCamera(Ref<Camera> inCamera)
{
    _camera = inCamera;
    _cameraName = inCamera ? "" : ABOVE_ALL;
    Place();
}

Ref<Camera> Canvas::Viewer() const
{
    const auto camera = ViewCamera();
    return camera || _cameraName != ABOVE_ALL ? camera : TopCamera();
}

// ---- Drawing

bool Canvas::IsSeenBy(const Camera& inCamera) const
{
    const auto below = Below();
    return below ? _overridesSorting && below->IsSeenBy(inCamera) : Viewer().Get() == &inCamera;
}

Rect Canvas::Bounds() const
{
    const Rect bounds = sceneObject().rectTransform().Bounds();
    const Vec3 from = transform().ToWorld({bounds.x, bounds.y});
    const Vec3 to = transform().ToWorld({bounds.x + bounds.width, bounds.y + bounds.height});
    return {std::min(from.x, to.x), std::min(from.y, to.y), std::abs(to.x - from.x), std::abs(to.y - from.y)};
}

static Look LookAbove(const SceneObject& inObject)
{
    const auto parent = inObject.Parent();
    if (!parent)
        return {};
    Look look = LookAbove(*parent);
    for (const CanvasPart* part : Parts(*parent))
        part->Change(look);
    return look;
}

void Canvas::Draw(Painter& inPainter)
{
    DrawObject(inPainter, sceneObject(), LookAbove(sceneObject()));
}

// Returns whether it cut holes, which are then still open.
bool Canvas::DrawObject(Painter& inPainter, const SceneObject& inObject, Look inLook) const
{
    const Parts parts(inObject);
    if (parts.canvas && IsApart(*parts.canvas))
        return false;
    inLook.pressedSprite = nullptr;
    for (const CanvasPart* part : parts)
        part->Change(inLook);
    if (inLook.tint.a <= 0)
        return false;

    const auto* holes = parts.Get<Holes>(CanvasPart::HOLES);
    const auto* mask = parts.Get<Mask>(CanvasPart::MASK);
    if (holes)
        inPainter.BeginMask(Painter::OUTSIDE);
    if (mask && mask->IsShape())
        inPainter.BeginMask(Painter::INSIDE);
    inPainter.SetTint(inLook.tint);
    for (CanvasPart* part : parts)
        part->Draw(inPainter, inLook);
    if (parts.renderer && parts.renderer->IsEnabled() && parts.renderer->SortingLayer() == DRAWN_BY_CANVAS) {
        parts.renderer->Draw(inPainter);
        inPainter.SetBlend(EBlend::NORMAL);
    }

    if (mask && mask->IsShape())
        inPainter.UseMask();
    else if (mask)
        inPainter.BeginClip(inLook.Space(inObject.transform()), inObject.rectTransform().Bounds());
    DrawChildren(inPainter, inObject, inLook);
    if (mask && mask->IsShape())
        inPainter.EndMask();
    else if (mask)
        inPainter.EndClip();
    if (holes)
        inPainter.UseMask();
    return holes;
}

void Canvas::DrawChildren(Painter& inPainter, const SceneObject& inObject, const Look& inLook) const
{
    int openHoles = 0;
    for (size_t i = 0; i < inObject.ChildCount(); ++i)
        if (inObject.Child(i).IsActive())
            openHoles += DrawObject(inPainter, inObject.Child(i), inLook);
    while (openHoles-- > 0)
        inPainter.EndMask();
}

// Another canvas below this one that is drawn and touched on its own, or not at all.
bool Canvas::IsApart(const Canvas& inOther) const
{
    return &inOther != this && (inOther._overridesSorting || !inOther.IsEnabled());
}

// ---- Fingers

Ref<SceneObject> Canvas::ObjectAt(Vec2 inPixel)
{
    struct {
        Ref<Canvas> canvas;
        Ref<Camera> camera;
        const SceneObject* touched;
    } top{};
    for (const auto& canvas : SHOWN) {
        const auto camera = canvas->Viewer();
        const bool isDrawnWithOther = !canvas->_overridesSorting && canvas->Below();
        if (!canvas->IsEnabled() || isDrawnWithOther || !camera || !camera->PixelArea().Contains(inPixel))
            continue;
        if (top.touched &&
            (camera == top.camera ? !canvas->Covers(*top.canvas) : camera->Order() < top.camera->Order()))
            continue;
        if (const auto* touched = canvas->Touched(canvas->sceneObject(), camera->ScreenToWorld(inPixel)))
            top = {canvas, camera, touched};
    }
    return const_cast<SceneObject*>(top.touched);
}

Vec2 Canvas::PointOn(const Transform& inElement, Vec2 inPixel) const
{
    return inElement.ToLocal(Viewer()->ScreenToWorld(inPixel)).XY();
}

Rect Canvas::PixelsOf(const RectTransform& inElement) const
{
    const Rect bounds = inElement.Bounds();
    const Vec3 from = Viewer()->WorldToScreen(inElement.ToWorld({bounds.x, bounds.y}));
    const Vec3 to =
        Viewer()->WorldToScreen(inElement.ToWorld({bounds.x + bounds.width, bounds.y + bounds.height}));
    return {from.x, from.y, to.x - from.x, to.y - from.y};
}

const SceneObject* Canvas::Touched(const SceneObject& inObject, Vec3 inPoint) const
{
    const Parts parts(inObject);
    const Matrix& space = inObject.transform().World();
    const bool isFlat = space.x.x * space.y.y == space.x.y * space.y.x;
    if (isFlat || (parts.canvas && (IsApart(*parts.canvas) || !parts.canvas->_takesHits)))
        return nullptr;
    const Vec2 point = inObject.transform().ToLocal(inPoint).XY();
    if (std::any_of(parts.begin(), parts.end(),
                    [&](const CanvasPart* each) { return !each->IsOpenAt(point); }))
        return nullptr;

    for (size_t i = inObject.ChildCount(); i-- > 0;)
        if (inObject.Child(i).IsActive())
            if (const auto* touched = Touched(inObject.Child(i), inPoint))
                return touched;
    const auto* graphic = parts.Get<Graphic>(CanvasPart::GRAPHIC);
    const bool isTouched =
        graphic && graphic->TakesHits() && inObject.rectTransform().Bounds().Contains(point);
    return isTouched ? &inObject : nullptr;
}
