#pragma once
#include "engine/draw/Texture.h"

struct FontFace;

/// Pictures of glyphs, drawn when they are first needed and kept side by side on shared textures.
class Glyphs {
public:
    struct Picture {
        const Texture* texture = nullptr;
        /// In the texture, and about the glyph's origin for a text of size 1.
        Rect part, area;
    };
    /// Sharp for a text of that many pixels. A rim widens the glyph to all sides by a part of the text's
    /// size. Holds for this frame.
    static const Picture& Find(const FontFace& inFace, uint32_t inGlyph, float inPixels, float inRim);
    /// Makes room when too many have gathered.
    static void BeginFrame();

private:
    static Picture Keep(const uint8_t* inRows, int inWidth, int inHeight, int inPitch);
};
