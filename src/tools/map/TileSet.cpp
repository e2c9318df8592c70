/*
 * Reads a tile set with the properties, animations and pictures of its tiles, and turns the set's
 * local ids into global ones. Properties are read before the tiles, because a tile takes a copy of
 * them when it is made. A set with one `Image` makes no tiles here but keeps the callback for
 * whoever loads that image; a collection of single pictures makes its tiles at once. These point
 * back to their set, so it must stay where it is.
 */
#include "tools/map/TileSet.h"
#include "base/Text.h"
#include <charconv>

namespace Tiled {
PropertyCollection::PropertyCollection(const Json& inObject)
{
    for (const auto& [name, value] : inObject.Members())
        values[name] = {name, value.Text()};
}

std::optional<PropertyCollection> PropertyCollection::Of(const Json& inNode)
{
    return inNode.Has("properties") ? std::optional(PropertyCollection(inNode["properties"])) : std::nullopt;
}

SpriteEffects SpriteEffects::Of(uint32_t inGlobalId)
{
    return {bool(inGlobalId & FlippedHorizontallyFlag), bool(inGlobalId & FlippedVerticallyFlag),
            bool(inGlobalId & FlippedAntiDiagonallyFlag)};
}

Color ReadColorBytes(std::string_view inText)
{
    uint32_t bytes = 0;
    // The first character is skipped unread. "#ff8000" gives 255, 128, 0; an empty text or one
    // without hex digits leaves 0, which is black.
    if (!inText.empty())
        std::from_chars(inText.data() + 1, inText.data() + inText.size(), bytes, 16);
    return {float(bytes >> 16 & 255), float(bytes >> 8 & 255), float(bytes & 255)};
}

Tile::Tile(const Tiled::TileSet& inTileSet, int inId, PropertyCollection inProperties,
           std::string inSpritePath)
    : OriginalID(inId), CurrentID(inId), TileSet(&inTileSet), Properties(std::move(inProperties)),
      SpritePath(std::move(inSpritePath))
{
}

TileSet::TileSet(const Json& inNode, int inFirstId, Finished inOnFinished)
    : FirstId(inNode.Has("firstgid") ? inNode["firstgid"].Int() : inFirstId), Name(inNode["name"].Text()),
      Image(inNode["image"].Text()), TileWidth(inNode["tilewidth"].Int()),
      TileHeight(inNode["tileheight"].Int()), Spacing(inNode["spacing"].Int()),
      Margin(inNode["margin"].Int()), TileOffsetX(inNode["tileoffset"]["x"].Int()),
      TileOffsetY(-inNode["tileoffset"]["y"].Int())
{
    // In a set whose first id is 101, the local id 4 becomes 105. Member keys and numbers both
    // pass through here.
    const auto global = [this](const Json& inLocalId) { return int(int64_t(FirstId) + inLocalId.Int()); };
    if (inNode.Has("transparentcolor"))
        ColorKey = ReadColorBytes(inNode["transparentcolor"].Text());
    for (const auto& [localId, properties] : inNode["tileproperties"].Members())
        TileProperties[global(localId)] = PropertyCollection(properties);
    for (const auto& [localId, tile] : inNode["tiles"].Members()) {
        const int id = global(localId);
        // The entry arises with the first frame, so a tile without animation has none.
        for (const Json& frame : tile["animation"].Items())
            AnimatedTiles[id].AddTileFrame(global(frame["tileid"]), float(frame["duration"].Int()));
        if (Image.empty() && tile.Has("image"))
            Tiles.try_emplace(id, *this, id,
                              TileProperties.contains(id) ? TileProperties[id] : PropertyCollection(),
                              GetResourcePath(tile["image"].Text()));
    }
    if (!Image.empty())
        OnFinishedLoadingTileSet = std::move(inOnFinished);
}

std::string TileSet::GetResourcePath(std::string_view inPath)
{
    constexpr std::string_view FOLDER = "../Resources/";
    // A path that starts elsewhere keeps its folders and loses only ".png".
    return Text::Replace(inPath.starts_with(FOLDER) ? Text::Replace(inPath, FOLDER, "") : inPath, ".png", "");
}
} // namespace Tiled
