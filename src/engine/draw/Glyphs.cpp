/*
 * Draws glyphs with FreeType when they are first asked for and packs them into shared textures of
 * one byte a pixel. Find looks in KNOWN; a new glyph goes through Render, which makes its bitmap,
 * and Keep, which copies it onto the last page. The pictures in KNOWN point at the textures in
 * PAGES, so both are emptied together, and only in BeginFrame: until then the references that Find
 * gave stay good.
 */
#include "engine/draw/Glyphs.h"
#include "engine/draw/FontFace.h"
#include "engine/draw/Gpu.h"
#include FT_GLYPH_H
#include FT_STROKER_H

namespace {
// Glyphs are drawn at a few sizes only, so that a growing text doesn't need new ones in each frame. The next
// larger one is made smaller on the screen, which keeps it sharp wherever it lies between the pixels.
constexpr int SIZES[] = {16, 20, 26, 32, 40, 52, 64, 80, 104, 128, 160, 208};
constexpr float LARGER = 1.2f;
constexpr int RIM_STEPS = 200;

constexpr int PAGE_SIDE = 1024, MOST_PAGES = 6, GAP = 1;

struct Page {
    Asset<Texture> texture;
    /// Glyphs stand in rows: where the next one goes, and how high the row is.
    int x = GAP, y = GAP, rowHeight = 0;
};

auto& PAGES = *new std::vector<Page>;
auto& KNOWN = *new std::unordered_map<uint64_t, Glyphs::Picture>;

// The caller owns the bitmap and frees it with FT_Done_Glyph. Null when the glyph can't be loaded
// or turned into pixels.
FT_BitmapGlyph Render(const FontFace& inFace, uint32_t inGlyph, int inSize, float inRim)
{
    FT_Set_Pixel_Sizes(inFace.face, 0, inSize);
    FT_Glyph glyph;
    if (FT_Load_Glyph(inFace.face, inGlyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
        FT_Get_Glyph(inFace.face->glyph, &glyph) != 0)
        return nullptr;
    if (inRim > 0) {
        FT_Stroker stroker;
        FT_Stroker_New(inFace.face->glyph->library, &stroker);
        // The radius counts in 64ths of a pixel: a rim of 0.05 at size 40 is 2 pixels, given as
        // 128.
        FT_Stroker_Set(stroker, FT_Fixed(inRim * float(inSize) * 64), FT_STROKER_LINECAP_ROUND,
                       FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) != 0) {
        FT_Done_Glyph(glyph);
        return nullptr;
    }
    return FT_BitmapGlyph(glyph);
}
} // namespace

const Glyphs::Picture& Glyphs::Find(const FontFace& inFace, uint32_t inGlyph, float inPixels, float inRim)
{
    // A text of 30 pixels asks for 36 and gets 40. The search leaves out the last size, so
    // anything above 160 ends at 208 instead of past the array.
    const auto larger = std::lower_bound(std::begin(SIZES), std::end(SIZES) - 1, inPixels * LARGER);
    const uint64_t rim = uint64_t(std::lround(std::clamp(inRim, 0.0f, 1.0f) * RIM_STEPS));
    // The rim has at most 200 steps and fits its 8 bits, so it can't run into the number of the
    // face above it.
    const uint64_t key = uint64_t(inFace.number) << 48 | rim << 40 | uint64_t(larger - SIZES) << 32 | inGlyph;
    // A glyph that fails stays known with an empty picture, so it isn't tried anew each time.
    const auto [place, isFresh] = KNOWN.try_emplace(key);
    Picture& picture = place->second;
    if (isFresh)
        if (const FT_BitmapGlyph glyph = Render(inFace, inGlyph, *larger, float(rim) / RIM_STEPS)) {
            picture =
                Keep(glyph->bitmap.buffer, glyph->bitmap.width, glyph->bitmap.rows, glyph->bitmap.pitch);
            const float size = float(*larger);
            picture.area = {glyph->left / size, (glyph->top - int(glyph->bitmap.rows)) / size,
                            glyph->bitmap.width / size, glyph->bitmap.rows / size};
            FT_Done_Glyph(&glyph->root);
        }
    return picture;
}

// Copies the rows, the uppermost first, to where there is room.
Glyphs::Picture Glyphs::Keep(const uint8_t* inRows, int inWidth, int inHeight, int inPitch)
{
    if (inWidth == 0 || inHeight == 0 || std::max(inWidth, inHeight) > PAGE_SIDE - 2 * GAP)
        return {};
    Page* page = PAGES.empty() ? nullptr : &PAGES.back();
    // With 1000 taken, a glyph 30 wide would end at 1031 with its gap, beyond 1024, so it starts a
    // new row above the highest glyph of this one.
    if (page && page->x + inWidth + GAP > PAGE_SIDE) {
        page->x = GAP;
        page->y += page->rowHeight + GAP;
        page->rowHeight = 0;
    }
    if (!page || page->y + inHeight + GAP > PAGE_SIDE) {
        page = &PAGES.emplace_back();
        page->texture = Texture::OfSize(PAGE_SIDE, PAGE_SIDE);
        page->texture->_kind = Texture::GLYPHS;
        page->texture->_pixels.resize(PAGE_SIDE * PAGE_SIDE);
    }
    const Texture& texture = *page->texture;
    for (int row = 0; row < inHeight; ++row)
        std::copy_n(inRows + ptrdiff_t(row) * inPitch, inWidth,
                    &texture._pixels[size_t(page->y + inHeight - 1 - row) * PAGE_SIDE + page->x]);
    // The page is copied to the card again at its next use, so several glyphs added before that
    // cost one upload.
    Gpu::Forget(texture);
    constexpr float SIDE = PAGE_SIDE;
    const Rect part{page->x / SIDE, page->y / SIDE, inWidth / SIDE, inHeight / SIDE};
    page->x += inWidth + GAP;
    page->rowHeight = std::max(page->rowHeight, inHeight);
    return {&texture, part, {}};
}

void Glyphs::BeginFrame()
{
    if (PAGES.size() <= MOST_PAGES)
        return;
    KNOWN.clear();
    PAGES.clear();
}
