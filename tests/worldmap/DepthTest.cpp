#include "engine/draw/SpriteRenderer.h"
#include "worldmap/PlayedInhabitants.h"

using TownDepth = PlayedInhabitants;

// Close to the middle of each of its four walls.
TEST_F(TownDepth, FriendsStandBeforeAndBehindAHouse)
{
    const auto house = Things().GetObject("HOUSE");
    LookAt(house->CameraPivotPos().XY());
    const struct {
        const char* who;
        TileIndexer way;
        bool isInFront;
    } SIDES[] = {
        {BRUMBLE, {-1, 0}, true}, {POKKO, {0, -1}, true}, {TUNDO, {1, 0}, false}, {TILLY, {0, 1}, false}};
    for (const auto& [who, way, isInFront] : SIDES) {
        TileIndexer cell = house->GridPos();
        while (!Things().GetTile(cell.x, cell.y)->walkable)
            cell = cell + way;
        const Figure& figure = FigureOf(Put(who, cell));
        FrameLoop::Steps(2);
        EXPECT_EQ(figure.Covers(*house->sceneObject().FindAnywhere("awake")->GetComponent<SpriteRenderer>()),
                  isInFront)
            << who;
    }
    Save("town-around-a-house");
}
