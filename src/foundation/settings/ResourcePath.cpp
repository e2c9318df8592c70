#include "foundation/settings/ResourcePath.h"

namespace {
template <size_t COUNT, class E> std::string FolderOf(const char* const (&inFolders)[COUNT], E inKind)
{
    return size_t(inKind) < COUNT ? inFolders[size_t(inKind)] : "";
}
} // namespace

std::string ResourcePath::GetTypePath(EResourceType inType)
{
    return FolderOf({"Prefabs/", "Image/", "Fonts/", "Spines/"}, inType);
}

std::string ResourcePath::GetSceneTypePath(ESceneType inType)
{
    return FolderOf({"", "UI/", "Ingame/", "WorldMap/", "WorldMap/Characters/"}, inType);
}

std::string ResourcePath::GetPath(EResourceType inType, ESceneType inScene, std::string_view inFile)
{
    return GetTypePath(inType) + GetSceneTypePath(inScene) + std::string(inFile);
}
