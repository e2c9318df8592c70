#include "LongRun.h"
#include "engine/draw/Sprite.h"
#include "story/PlayedStory.h"

/// To look at, under --long: build/pictures/town.
class TownViews : public PlayedStory {
protected:
    static void Shoot(const std::string& inName)
    {
        const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures/town";
        std::filesystem::create_directories(folder);
        FrameLoop::Steps(5);
        if (Rounds(0, 1))
            Screen::SavePicture(folder / (inName + ".png"));
    }
    static void WalkRound(const std::string& inState)
    {
        Town().CloseAllCharacterBubbles();
        const std::pair<const char*, TileIndexer> PLACES[] = {{"square", {60, 70}}, {"shore", {62, 42}},
                                                              {"bottom", {0, 0}},   {"left", {0, 119}},
                                                              {"right", {119, 0}},  {"top", {119, 119}}};
        for (const auto& [shape, width, height] : {std::tuple("4x3", 1024, 768), {"20x9", 1600, 720}}) {
            Show(width, height);
            for (const auto& [range, zoom] : {std::pair("near", 0), {"far", 1}})
                for (const auto& [place, cell] : PLACES) {
                    const std::string name = Text::Format("{0}-{1}-{2}-{3}", inState, shape, range, place);
                    LookAt(ExtensionMethod::ConvertToWorldPosition(cell, 0).XY(), zoom);
                    Shoot(name);
                    ExpectGroundEverywhere(name);
                }
        }
    }
    static void ExpectGroundEverywhere(const std::string& inView)
    {
        const Rect view = View().CameraRect(0.98f);
        const Vec2 tile = IsoConfig::Instance().TILE_SIZE;
        for (const float right : {view.x, view.x + view.width})
            for (const float up : {view.y, view.y + view.height})
                EXPECT_TRUE(Things().GetTile(int(std::lround(up / tile.y + right / tile.x)),
                                             int(std::lround(up / tile.y - right / tile.x))))
                    << inView;
    }
};

TEST_F(TownViews, TheCameraFindsGroundWhereverItLooks)
{
    JumpTo("AREA01_MAILBOX");
    WalkRound("asleep");
    if (!Rounds(0, 1))
        return;
    JumpTo("AREA02_DRIFTWOOD");
    WalkRound("half");
    JumpTo("AREA02_LAST_LETTER");
    WalkRound("awake");
}

TEST_F(TownViews, EverySkinIsStillWornAfterARestart)
{
    JumpTo("AREA02_LAST_LETTER");
    for (const int layer : {1, 2}) {
        for (const auto& [id, skin] : Statics::Instance().world_structure_skin)
            if (skin.layer_id == layer)
                Send({Server::skin_buySkin(id, true)});
        Restart();
        for (const auto& [id, skin] : Statics::Instance().world_structure_skin)
            if (const auto group = Things().GetGroup(skin.target_group_id); skin.layer_id == layer) {
                LookAt(group.front()->CameraPivotPos().XY());
                Shoot(id);
                for (const auto& thing : group)
                    EXPECT_EQ(thing->CurrentLayer(), layer) << id;
            }
    }
}

// Four bytes a pixel, and two smaller copies for the wider views.
TEST(TownTextures, FitInto64Megabytes)
{
    double bytes = 0;
    for (const char* sheet : {"Town/Things", "Town/ThingsShadows", "Town/Neighbours", "Town/animals/Animals",
                              "Json/TiledWorldMap/Ground"}) {
        const Asset<Texture> texture = Sprite::LoadSheet(sheet).at(0)->GetTexture();
        bytes += 4.0 * texture->Width() * texture->Height() * (1 + 1 / 4.0 + 1 / 16.0);
    }
    EXPECT_LE(bytes, 64e6);
}
