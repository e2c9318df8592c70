#include "worldmap/bubbles/BubbleGuard.h"
#include "worldmap/town/WorldMapManager.h"

COMPONENT(BubbleGuard);

using enum BubbleGuard::EType;

template <> struct EnumNames<BubbleGuard::EType> {
    static constexpr std::pair<std::string_view, BubbleGuard::EType> NAMES[] = {
        {"top", TOP}, {"bottom", BOTTOM}, {"left", LEFT}, {"right", RIGHT}};
};

void BubbleGuard::Fields(FieldList& f)
{
    f("_type", _type);
}

void BubbleGuard::OnShow()
{
    if (WorldMapManager::Instance)
        WorldMapManager::Instance->BubbleGuards().push_back(this);
}

void BubbleGuard::OnHide()
{
    if (WorldMapManager::Instance)
        std::erase(WorldMapManager::Instance->BubbleGuards(), Ref(this));
}

void BubbleGuard::UpdateEdgePosition()
{
    const Transform& hud = WorldMapManager::Instance->BubbleUITransform()->transform();
    const Rect own = sceneObject().rectTransform().Bounds();
    const Vec3 low = hud.ToLocal(transform().ToWorld({own.x, own.y})),
               high = hud.ToLocal(transform().ToWorld({own.x + own.width, own.y + own.height}));
    std::tie(LeftPos, BottomPos, RightPos, TopPos) = std::tuple(low.x, low.y, high.x, high.y);
}

bool BubbleGuard::CheckCollision(float inTop, float inBottom, float inLeft, float inRight)
{
    UpdateEdgePosition();
    return LeftPos < inRight && TopPos > inBottom && RightPos > inLeft && BottomPos < inTop;
}

Vec2 BubbleGuard::Push(const Rect& inBubble)
{
    const float top = inBubble.y + inBubble.height, right = inBubble.x + inBubble.width;
    if (!CheckCollision(top, inBubble.y, inBubble.x, right))
        return {};
    const Vec2 ways[] = {
        {0, BottomPos - top}, {0, TopPos - inBubble.y}, {RightPos - inBubble.x, 0}, {LeftPos - right, 0}};
    return ways[int(_type)];
}
