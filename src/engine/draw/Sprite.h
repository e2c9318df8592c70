#pragma once
#include "engine/draw/Texture.h"

class XmlFile;

/// A part of a texture with a place to hold it by. Immutable, shared by all who show it.
class Sprite {
public:
    /// "Sprites/X/coin": the sprite coin of the sheet "Sprites/X". None, without a message, when there is
    /// none.
    static Asset<Sprite> Load(std::string_view inPath);
    /// All sprites of a sheet in its order; empty when there is none.
    static const std::vector<Asset<Sprite>>& LoadSheet(std::string_view inPath);
    /// The sprites that a sheet's text describes, on inTexture. A broken one is reported and left out.
    static std::vector<Asset<Sprite>> ReadSheet(const XmlFile& inFile, const Asset<Texture>& inTexture);
    /// Forgets the sheets that nobody shows a sprite of.
    static void UnloadUnused();
    /// A whole texture, or a part of it in pixels from the lower left.
    static Asset<Sprite> Of(Asset<Texture> inTexture, Vec2 inPivot = {0.5f, 0.5f}, float inPixelsPerUnit = 1);
    static Asset<Sprite> Of(Asset<Texture> inTexture, const Rect& inArea, Vec2 inPivot = {0.5f, 0.5f},
                            float inPixelsPerUnit = 1);

    const std::string& Name() const { return _name; }
    /// What it was loaded by.
    const std::string& Path() const { return _path; }
    const Asset<Texture>& GetTexture() const { return _texture; }
    /// A copy of its part of the texture, to be changed or kept by itself.
    Asset<Texture> Cut() const;
    /// In pixels from the texture's lower left corner.
    const Rect& Area() const { return _area; }
    /// The same as parts of the texture: what `Painter` takes.
    const Rect& Part() const { return _part; }
    float PixelsPerUnit() const { return _pixelsPerUnit; }
    /// In units, with the pivot at (0, 0).
    const Rect& Bounds() const { return _bounds; }
    /// In units.
    Vec2 Size() const { return {_bounds.width, _bounds.height}; }

    /// How much of each side a sliced image does not stretch, in units.
    struct Sides {
        float left = 0, bottom = 0, right = 0, top = 0;
        bool IsNone() const { return left == 0 && bottom == 0 && right == 0 && top == 0; }
    };
    const Sides& Border() const { return _border; }

    /// Its own mesh: lower left, upper left, upper right, lower right, and two clockwise triangles.
    std::array<Vec2, 4> Vertices() const;
    std::array<Vec2, 4> TextureCoordinates() const;
    static constexpr std::array<uint32_t, 6> TRIANGLES = {0, 1, 2, 0, 2, 3};

    Sprite(Asset<Texture> inTexture, const Rect& inArea, Vec2 inPivot, float inPixelsPerUnit);

private:
    std::string _name, _path;
    Asset<Texture> _texture;
    Rect _area, _part, _bounds;
    float _pixelsPerUnit;
    Sides _border;
};
