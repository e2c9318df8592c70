#pragma once
#include "engine/Asset.h"

struct FontFace;

/// A typeface of the package. Signs that it lacks come from the other ones of its folder.
class Font {
public:
    /// "Fonts/Fredoka". None when missing; a broken file is reported as well.
    static Asset<Font> Load(std::string_view inPath);
    /// For texts that name none: the first one of "Fonts".
    static const Asset<Font>& Usual();
    const std::string& Path() const { return _path; }

    /// In parts of the text's size, from the base line and from one line to the next.
    float Ascent() const;
    float Descent() const;
    float LineHeight() const;

    struct Face {
        FontFace* file;
        /// How much its letters are widened to all sides, in parts of their size, to weigh as much as the
        /// font's own.
        float widening;
    };
    /// The one that has this sign, or the font's own.
    const Face& FaceFor(char32_t inSign) const;

private:
    std::string _path;
    std::vector<Face> _faces;
};
