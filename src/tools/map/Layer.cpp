/*
 * Reads the tile and object layers of a Tiled map from JSON. A tile layer checks its size, has
 * ReadCells decode the cell ids from a list, comma-separated text or base64, and looks up a tile
 * for each id once their number is right. An object layer scales its objects and groups them by
 * name. Tile data that don't fit throw a MapError out of the constructor, so no half-filled layer
 * is left.
 */
#include "tools/map/Layer.h"
#include "base/Text.h"
#include "tools/map/TiledMap.h"
#include <zlib.h>

namespace Tiled {
namespace {
/// No map is a hundredth as large; a damaged one must not exhaust the memory.
constexpr int64_t MOST_CELLS = 1 << 24;

/// zlib or gzip. It stops after inMost bytes.
std::string Inflate(std::string inPacked, size_t inMost)
{
    // Added to the window bits, it makes zlib recognise either header by itself.
    constexpr int EITHER_HEADER = 32;
    std::string bytes(inMost, '\0');
    z_stream stream{.next_in = reinterpret_cast<Bytef*>(inPacked.data()),
                    .avail_in = uInt(inPacked.size()),
                    .next_out = reinterpret_cast<Bytef*>(bytes.data()),
                    .avail_out = uInt(bytes.size())};
    inflateInit2(&stream, MAX_WBITS + EITHER_HEADER);
    const int result = inflate(&stream, Z_FINISH);
    inflateEnd(&stream);
    // Z_BUF_ERROR also comes when the room is used up before the stream ends. It is let through,
    // because the TileLayer constructor compares the number of ids afterwards.
    if (result != Z_STREAM_END && result != Z_BUF_ERROR)
        throw MapError("The tile data are damaged");
    bytes.resize(stream.total_out);
    return bytes;
}

std::vector<uint32_t> FromBase64(const Json& inNode, size_t inCount)
{
    auto bytes = Text::FromBase64(Text::Trim(inNode["data"].Text()));
    if (!bytes)
        throw MapError("The tile data are damaged");
    const std::string& compression = inNode["compression"].Text();
    // Room for one id more than needed: 100 cells get 404 bytes. Data that are too long then show
    // up as too many ids instead of being cut to the right number.
    if (compression == "zlib" || compression == "gzip")
        bytes = Inflate(*bytes, (inCount + 1) * sizeof(uint32_t));
    else if (!compression.empty())
        throw MapError("Unknown compression: " + compression);
    std::vector<uint32_t> cells(bytes->size() / sizeof(uint32_t));
    // Each id is four bytes with the lowest first, whatever the machine's own order: 1, 2, 0, 0
    // gives 1 + 2 * 256 = 513. The cast to uint8_t keeps a byte above 127 from becoming negative.
    for (size_t i = 0; i < cells.size() * sizeof(uint32_t); ++i)
        cells[i / 4] |= uint32_t(uint8_t((*bytes)[i])) << i % 4 * 8;
    return cells;
}

std::vector<uint32_t> ReadCells(const Json& inNode, size_t inCount)
{
    const std::string& encoding = inNode["encoding"].Text();
    if (encoding == "base64")
        return FromBase64(inNode, inCount);
    if (inNode.Has("encoding") && encoding != "csv")
        throw MapError("Unknown encoding: " + encoding);
    // In JSON the editor writes "csv" as a list too.
    const Json& data = inNode["data"];
    const Json list = data.IsText() ? Json::ArrayOf(Text::Split(data.Text(), ',')) : data;
    std::vector<uint32_t> cells;
    // Read as Long because Tiled keeps flip flags in the highest bits of an id, which can exceed a
    // signed int.
    for (const Json& id : list.Items())
        cells.push_back(uint32_t(id.Long()));
    return cells;
}
} // namespace

// A missing "visible" means shown and a missing "opacity" means fully opaque.
Layer::Layer(const Json& inNode, int inDepth)
    : Name(inNode["name"].Text().empty() ? "Layer" : inNode["name"].Text()), Width(inNode["width"].Int()),
      Height(inNode["height"].Int()), LayerDepth(inDepth),
      Visible(!inNode.Has("visible") || inNode["visible"].Bool()),
      Opacity(inNode.Has("opacity") ? inNode["opacity"].Float() : 1),
      Properties(PropertyCollection::Of(inNode))
{
}

// The layer keeps a pointer to the map, so the map must outlive it.
TileLayer::TileLayer(const Json& inNode, const TiledMap& inMap, int inDepth)
    : Layer(inNode, inDepth), BaseMap(&inMap)
{
    // Tested before the sizes become unsigned, where a negative one would turn huge. The product
    // is taken in 64 bits, so it cannot overflow.
    if (Width < 0 || Height < 0 || int64_t(Width) * Height > MOST_CELLS)
        throw MapError(Text::Format("No layer has {0} by {1} cells", Width, Height));
    const size_t count = size_t(Width) * Height;
    Data = ReadCells(inNode, count);
    if (Data.size() != count)
        throw MapError(Data.size() < count ? "Not enough tile nodes to fill data"
                                           : "More tile nodes than cells");
    // Tiles and Data keep the same order, so one index serves both.
    for (const uint32_t id : Data)
        Tiles.push_back(inMap.FindTile(id));
}

MapObjectLayer::MapObjectLayer(const Json& inNode, const TiledMap& inMap) : Layer(inNode, 0)
{
    // The bytes from 0 to 255 become parts of 1. Without the entry the colour keeps its default.
    if (inNode.Has("color"))
        Color = ReadColorBytes(inNode["color"].Text()) * ::Color{1 / 255.f, 1 / 255.f, 1 / 255.f};
    for (const Json& node : inNode["objects"].Items()) {
        MapObject object(node, *this);
        // On an isometric map the editor counts both axes in tile heights.
        object.ScaleObject(float(inMap.TileHeight), float(inMap.TileHeight));
        // Names may repeat, so each name holds a list in file order. The object is copied in,
        // which is why it is scaled before.
        namedObjects[object.Name].push_back(object);
    }
}
} // namespace Tiled
