/*
 * Turns the pointer's place on the screen into one in the world at each update and writes it into
 * a label. `MouseFollower` looks for a collider there and reports its thing's tile;
 * `MousePositionText` works out the cell from the ground itself and asks the town's grid about it.
 */
#include "tools/town/PointerReadOuts.h"
#include "engine/colliders/Collider.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/interface/Label.h"
#include "foundation/iso/CameraUtil.h"
#include "foundation/iso/IsoTransform.h"
#include "puzzle/cells/Coordinate.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/WorldMapManager.h"

COMPONENT(MouseFollower);
COMPONENT(MousePositionText);

namespace {
// Empty when no collider is hit or the search upward from it finds no `IsoTransform`.
std::string TileOfThingAt(Vec2 inPoint)
{
    const auto hit = Collider::At(inPoint);
    const auto thing = hit ? hit->sceneObject().GetComponentAbove<IsoTransform>() : nullptr;
    if (!thing)
        return "";
    const Vec2 tile = Coordinate::IsoCoordToIsoTileIndex(-thing->Position().x, -thing->Position().z);
    // Shifts the index by half the row count: with 100 rows, tile -3 becomes 47.
    const float middle = GameConfig::WORLD_TILE_ROW_COUNT * 0.5f;
    return Text::Format("{0}, {1}", int(tile.x + middle), int(tile.y + middle));
}
} // namespace

void MouseFollower::Fields(FieldList& f)
{
    f("text", text);
}

void MouseFollower::OnUpdate()
{
    const auto camera = Camera::Main();
    if (!camera)
        return;
    const Vec3 place = camera->ScreenToWorld(Input::PointerPosition());
    transform().SetPosition(place);
    // "N1" groups thousands, so 1234.56 would read "1,234.6"; without those commas only the ones
    // between coordinates remain.
    const auto tenths = [](float inValue) { return Text::Replace(Text::Format("{0:N1}", inValue), ",", ""); };
    if (text)
        text->SetText(Text::Format("({0}, {1}, {2})\n{3}", tenths(place.x), tenths(place.y), tenths(place.z),
                                   TileOfThingAt(place.XY())));
}

void MousePositionText::Fields(FieldList& f)
{
    f("text", text);
}

void MousePositionText::OnCreate()
{
    sceneObject().SetActive(false);
}

void MousePositionText::OnUpdate()
{
    if (!CameraUtil::Camera)
        return;
    const Vec2 point = CameraUtil::Camera->ScreenToWorld(Input::PointerPosition()).XY();
    const auto [x, y] = ExtensionMethod::ConvertToIndex(IsoConfig::Instance().ToGround(point));
    const auto things = WorldMapManager::Instance ? WorldMapManager::Instance->ObjectManager() : nullptr;
    const GridNode* node = things ? things->GetTile(x, y) : nullptr;
    const std::string cell = Text::Format("{0},{1}", x, y);
    // Without a town or a node the bare numbers appear too, so they don't prove that the cell can
    // be walked on.
    text->SetText(node && !node->walkable ? Text::Format("{0} - {1}", cell, "Not Available") : cell);
}
