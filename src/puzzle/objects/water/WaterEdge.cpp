/*
 * Shows a corner piece by giving its renderer a named sprite and playing the open, loop or close
 * clip on the AnimationObject of the same object.
 */
#include "puzzle/objects/water/WaterEdge.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"

COMPONENT(WaterEdge);

void WaterEdge::Fields(FieldList& f)
{
    f("point", _renderer);
}

const char* WaterEdge::GetSpriteName(EType inType)
{
    // The order follows EType, so SEA, which is 2, gives "sea_edge_point". The cast to size_t
    // turns a negative value into a huge one, so a single comparison catches both ends of the
    // range.
    constexpr const char* NAMES[] = {"gully_edge_point", "water_edge_point", "sea_edge_point"};
    return size_t(inType) < std::size(NAMES) ? NAMES[size_t(inType)] : "";
}

void WaterEdge::Init(std::string_view inSpriteName)
{
    _renderer->SetSprite(InGameResourceManager::It().GetSprite(inSpriteName));
}

void WaterEdge::DisplayOpenAnimation(std::string_view inSpriteName)
{
    Init(inSpriteName);
    GetComponent<AnimationObject>()->Play("FX1_edgepoint1_open1");
}

void WaterEdge::DisplayLoopAnimation()
{
    GetComponent<AnimationObject>()->Play("FX1_edgepoint1_loop1");
}

void WaterEdge::DisplayCloseAnimation()
{
    GetComponent<AnimationObject>()->Play("FX1_edgepoint1_close1");
}
