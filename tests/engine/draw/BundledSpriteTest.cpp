/*
 * Packs a template, a sheet and its picture into a bundle in memory and checks that the sprite
 * found by its short name is the same one that the template names by its full path.
 */
#include "base/HeardLog.h"
#include "engine/TestFrames.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Bundle.h"

// A downloaded world object brings its own pictures.
TEST(BundledSprites, LieInTheSheetsAndTemplatesOfTheirBundle)
{
    HeardLog log;
    const std::pair<std::string, std::string> files[] = {
        {"tree.xml", R"(<object name="Tree"><SpriteRenderer sprite="Sprites/Plants/crown"/></object>)"},
        {"Sprites/Plants.sheet",
         R"(<sheet texture="Plants.png"><sprite name="crown" rect="1,1,6,4"/></sheet>)"},
        {"Sprites/Plants.png", Texture::OfSize(8, 8)->ToPng()},
    };
    const auto bundle = Bundle::OfBytes(Bundle::Pack(files), "world.bundle");
    const auto crown = bundle->Get<Sprite>("crown");
    ASSERT_TRUE(crown) << testing::PrintToString(log.Lines());
    // The size comes from the sheet's rect of 6 by 4, not from the picture of 8 by 8.
    EXPECT_EQ(crown->Size(), Vec2(6, 4));
    const auto tree = bundle->Get<SceneObject>("tree");
    EXPECT_EQ(tree->GetComponent<SpriteRenderer>()->GetSprite(), crown);
}
