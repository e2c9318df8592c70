/*
 * Packs pictures one by one into a small atlas, compares the area each gets, then reads bytes of
 * the sheet to see whose pixels lie where.
 */
#include "ui/DynamicTexture.h"
#include <gtest/gtest.h>

namespace {
Asset<Texture> Picture(std::string_view inName, int inWidth, int inHeight)
{
    const auto texture = Texture::OfSize(inWidth, inHeight);
    texture->SetPath(inName);
    // Every byte is the name's first letter, so one byte tells the owner.
    texture->SetPixels(std::vector<uint8_t>(size_t(inWidth * inHeight * 4), uint8_t(inName[0])));
    return texture;
}
} // namespace

TEST(DynamicTexture, PacksPicturesBesideEachOther)
{
    MRVFramework::DynamicTexture atlas(256, 256, 1);
    // Each side grows by 2. "d" would need 252 rows below the first 64, more than 256, and gets no
    // place; the second "a" keeps the first one's.
    const struct {
        const char* name;
        int width, height;
        Rect place;
    } PICTURES[] = {
        {"a", 62, 62, {0, 0, 64, 64}},      {"b", 62, 62, {64, 0, 64, 64}},
        {"c", 126, 20, {128, 0, 128, 22}},  {"d", 30, 250, {}},
        {"e", 254, 100, {0, 64, 256, 102}}, {"a", 10, 10, {0, 0, 64, 64}},
    };
    for (const auto& each : PICTURES) {
        atlas.SetTexture(*Picture(each.name, each.width, each.height));
        const auto sprite = atlas.GetSprite(each.name);
        EXPECT_EQ(sprite ? sprite->Area() : Rect(), each.place) << each.name;
    }
    const auto& pixels = atlas.sheet()->GetTexture()->Pixels();
    const auto at = [&](int inX, int inY) { return pixels[size_t(inY * 256 + inX) * 4]; };
    EXPECT_EQ(at(1, 1), 'a');
    EXPECT_EQ(at(62, 62), 'a');
    EXPECT_EQ(at(63, 62), 0);
    EXPECT_EQ(at(65, 1), 'b');
}
