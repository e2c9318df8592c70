#pragma once
#include "engine/draw/Sprite.h"
#include <map>

namespace MRVFramework {
/// Packs small pictures into one texture while the game runs, so that they are drawn together.
class DynamicTexture {
public:
    /// The border, in pixels, is left free around each picture.
    DynamicTexture(int inWidth, int inHeight, int inBorder);

    /// Under the picture's path. Nothing happens when that is taken, or when there is no room.
    void SetTexture(const Texture& inPicture);
    /// A picture with its border; none when it was not packed.
    Asset<Sprite> GetSprite(const std::string& inName) const;
    /// All there is.
    const Asset<Sprite>& sheet() const { return _sheet; }

private:
    const int _border;
    const Asset<Texture> _texture;
    const Asset<Sprite> _sheet;
    std::vector<Rect> _free;
    std::map<std::string, Asset<Sprite>> _dic;
};
} // namespace MRVFramework
