#include "base/Fields.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Template.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "tools/map/MapCheck.h"
#include "tools/map/MapExport.h"
#include "tools/map/TiledMap.h"
#include <cstdio>
#include <set>

namespace {
std::optional<Rect> BoundsOfBody(const std::string& inName)
{
    static const auto TEMPLATES = Package::List("Town", ".xml");
    const auto path =
        std::ranges::find_if(TEMPLATES, [&](auto& inPath) { return inPath.ends_with("/" + inName); });
    const auto body = path == TEMPLATES.end() ? nullptr : Template::Load(*path);
    if (!body)
        return std::nullopt;
    Vec2 low, high;
    for (const auto& part : body->GetComponentsBelow<SpriteRenderer>()) {
        const Rect box = part->Bounds();
        low = {std::min(low.x, box.x), std::min(low.y, box.y)};
        high = {std::max(high.x, box.x + box.width), std::max(high.y, box.y + box.height)};
    }
    return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

Json Export(const char* inFile)
{
    // The maker's own file may have any size: `ExportMap` refuses a town that the game couldn't read.
    const Json root = Json::Parse(Disk::Read(inFile).value_or(""), inFile, INT64_MAX);
    if (root.IsNothing())
        throw Tiled::MapError(Tiled::UNSUPPORTED_FILE);
    Tiled::TiledMap map;
    map.Initialize(root);
    const Json table = Json::Parse(Package::Read("tables/world_structure", ".json").value_or("[]"));
    const std::string findings =
        Tiled::CheckMap(map, FromJson<std::vector<ServerStatics::WorldStructure>>(table));
    if (!findings.empty())
        throw Tiled::MapError(findings);
    return Tiled::ExportMap(map, BoundsOfBody);
}
} // namespace

/// maps FILE PACKAGE: checks a map of the editor against the package's table and bodies. Writes the game's
/// file as one line, and then a line for each picture that its ground needs.
int main(int inCount, char** inWords)
{
    if (inCount != 3) {
        std::fputs("maps FILE PACKAGE\n", stderr);
        return 1;
    }
    try {
        // What the game would only log, like a mistake in a body, is a finding as well.
        Log::SetHandler(
            [](ELogType, std::string_view inText) { throw Tiled::MapError(std::string(inText)); });
        Package::SetFolder(inWords[2]);
        const Json file = Export(inWords[1]);
        std::puts(Text::ToBase64(file.ToBinary()).c_str());
        std::set<std::string> grounds;
        for (const Json& tile : file["tiles"].Items())
            grounds.insert(tile["name"].Text());
        for (const std::string& name : grounds)
            std::puts(name.c_str());
        return 0;
    } catch (const Tiled::MapError& error) {
        std::fputs(error.what(), stderr);
        return 1;
    }
}
