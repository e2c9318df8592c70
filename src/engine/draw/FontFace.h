#pragma once
#include "base/Common.h"
#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H

/// A font file, opened for shaping texts and for drawing their glyphs. Opened once, and kept.
struct FontFace {
    /// None, with one log line, when the file is no font.
    static FontFace* Open(const std::string& inFile);

    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    /// Tells faces apart.
    uint16_t number = 0;
    float unitsPerSize = 1;
};
