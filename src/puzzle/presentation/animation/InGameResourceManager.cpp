#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "puzzle/board/NotBuiltYet.h"

InGameResourceManager& InGameResourceManager::It()
{
    static InGameResourceManager manager;
    return manager;
}

void InGameResourceManager::LoadResources()
{
    NotBuiltYet();
}

void InGameResourceManager::LoadImages(std::string_view inSheet, std::string_view inPrefix)
{
    NotBuiltYet();
}

Asset<Sprite> InGameResourceManager::GetSprite(std::string_view inName,
                                               std::optional<std::string_view> inPrefix) const
{
    NotBuiltYet();
    return {};
}
