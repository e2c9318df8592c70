#pragma once
#include "engine/draw/Texture.h"

/// A typeface of the package. Signs that it lacks come from the other faces of its folder.
class Font {
public:
    /// "Fonts/Round". None when missing; a broken file is reported as well.
    static Asset<Font> Load(std::string_view inPath);
    const std::string& Path() const { return _path; }

    explicit Font(std::string_view inPath);
    ~Font();

private:
    friend class TextLayout;
    friend class Glyphs;
    std::string _path;
    struct Faces;
    std::unique_ptr<Faces> _faces;
};
