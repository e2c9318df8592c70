#pragma once
#include "base/Common.h"

enum class EResourceType { PREFAB, IMAGE, FONT, SKELETAL };
enum class ESceneType { NONE, UI, IN_GAME, WORLD_MAP, WORLD_MAP_CHARACTER };

/// Where the package keeps what.
namespace ResourcePath {
constexpr const char* STAGE_FILE_DIR = "/Data/Stages/";
constexpr const char* WORLDMAP_TILED_JSON_TEXT = "Json/TiledWorldMap/TestMapData";

/// "Prefabs/"; "" for an unknown kind.
std::string GetTypePath(EResourceType inType);
/// "WorldMap/"; "" for an unknown kind.
std::string GetSceneTypePath(ESceneType inType);
/// "Image/WorldMap/" and the file's name.
std::string GetPath(EResourceType inType, ESceneType inScene, std::string_view inFile);
} // namespace ResourcePath
