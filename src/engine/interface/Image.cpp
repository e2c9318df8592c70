#include "engine/interface/Image.h"
#include "engine/draw/Painter.h"

COMPONENT(Image);

namespace {
/// Draws parts of one sprite into one rectangle.
struct Picture {
    Painter& painter;
    const Matrix space;
    const Rect area;
    const Sprite& sprite;
    const Color color;

    // Both areas as parts, 0 to 1, of the whole.
    void Quad(const Rect& inArea, const Rect& inPart) const
    {
        const Rect& all = sprite.Part();
        painter.Quad(space, inArea, sprite.GetTexture().Get(),
                     {all.x + inPart.x * all.width, all.y + inPart.y * all.height, inPart.width * all.width,
                      inPart.height * all.height},
                     color);
    }
    void DrawSliced() const;
    void DrawTiled() const;
    void DrawRadial(float inAmount) const;
};

// The four lines that cut one side of the rectangle, and of the sprite, into three. Borders that don't fit
// shrink.
struct Cuts {
    Cuts(float inFrom, float inLength, float inOwnLength, float inNear, float inFar)
    {
        const float shrink = std::min(1.f, inLength / std::max(inNear + inFar, 0.001f));
        area = {inFrom, inFrom + inNear * shrink, inFrom + inLength - inFar * shrink, inFrom + inLength};
        part = {0, inNear / inOwnLength, 1 - inFar / inOwnLength, 1};
    }
    std::array<float, 4> area, part;
};

void Picture::DrawSliced() const
{
    const Sprite::Sides& border = sprite.Border();
    if (border.IsNone())
        return Quad(area, {0, 0, 1, 1});
    const Cuts across(area.x, area.width, sprite.Size().x, border.left, border.right);
    const Cuts up(area.y, area.height, sprite.Size().y, border.bottom, border.top);
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const auto cell = [&](const auto& inX, const auto& inY) {
                return Rect{inX[column], inY[row], inX[column + 1] - inX[column], inY[row + 1] - inY[row]};
            };
            if (const Rect place = cell(across.area, up.area); place.width > 0 && place.height > 0)
                Quad(place, cell(across.part, up.part));
        }
}

void Picture::DrawTiled() const
{
    const Vec2 tile = sprite.Size();
    for (float y = 0; y < area.height; y += tile.y)
        for (float x = 0; x < area.width; x += tile.x) {
            const Vec2 size = {std::min(tile.x, area.width - x), std::min(tile.y, area.height - y)};
            Quad({area.x + x, area.y + y, size.x, size.y}, {0, 0, size.x / tile.x, size.y / tile.y});
        }
}

// A fan about the middle: from the top through the corners it passes to where it ends.
void Picture::DrawRadial(float inAmount) const
{
    static constexpr std::pair<float, Vec2> CORNERS[] = {
        {0, {0.5f, 1}}, {0.125f, {1, 1}}, {0.375f, {1, 0}}, {0.625f, {0, 0}}, {0.875f, {0, 1}}};
    std::array<Vertex, 7> vertices;
    std::array<uint32_t, 15> indices;
    uint32_t count = 0;
    const auto add = [&](Vec2 inPart) {
        const Rect& all = sprite.Part();
        vertices[count++] = {{area.x + inPart.x * area.width, area.y + inPart.y * area.height},
                             {all.x + inPart.x * all.width, all.y + inPart.y * all.height},
                             Painter::Pack(color)};
    };
    add({0.5f, 0.5f});
    for (const auto& [amount, corner] : CORNERS)
        if (amount < inAmount)
            add(corner);
    const float angle = inAmount * 2 * float(M_PI);
    const Vec2 direction = {std::sin(angle), std::cos(angle)};
    add(Vec2{0.5f, 0.5f} + direction * (0.5f / std::max(std::abs(direction.x), std::abs(direction.y))));
    for (uint32_t i = 0; i + 2 < count; ++i) {
        indices[i * 3] = 0;
        indices[i * 3 + 1] = i + 1;
        indices[i * 3 + 2] = i + 2;
    }
    painter.Triangles(space, {vertices.data(), count}, {indices.data(), (count - 2) * 3},
                      sprite.GetTexture().Get());
}
} // namespace

void Image::Draw(Painter& inPainter, const Look& inLook)
{
    const Matrix space = inLook.Space(transform());
    Rect area = sceneObject().rectTransform().Bounds();
    if (_kind == EImageKind::PLAIN)
        return inPainter.Quad(space, area, GetColor());
    if (!_sprite || GetColor().a <= 0)
        return;
    const Sprite& sprite = inLook.pressedSprite ? *inLook.pressedSprite : *_sprite;
    const float missing = _sprite->Size().y - sprite.Size().y;
    area.y += missing;
    area.height -= missing;
    const Picture picture = {inPainter, space, area, sprite, GetColor()};
    switch (_kind) {
    case EImageKind::SLICED:
        return picture.DrawSliced();
    case EImageKind::TILED:
        return picture.DrawTiled();
    case EImageKind::RADIAL:
        return _fillAmount < 1 ? picture.DrawRadial(_fillAmount) : picture.Quad(area, {0, 0, 1, 1});
    default:
        return picture.Quad(area, {0, 0, 1, 1});
    }
}

void Image::SetNativeSize()
{
    if (_sprite)
        sceneObject().rectTransform().SetSize(_sprite->Size());
}
