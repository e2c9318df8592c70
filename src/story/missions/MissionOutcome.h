#pragma once
#include "base/Json.h"
#include "engine/Geometry.h"

/// What scenes leave behind, as the server is told it. What they change about the town as a whole goes
/// straight into `WorldMapUserFlagDataManager`.
struct MissionOutcome {
    static constexpr const char *ENABLE_KEY = "enable", *ANIMATION_KEY = "animation", *INDEX_KEY = "index",
                                *VISIBLE_KEY = "visible", *FIXED_KEY = "fixed", *DIRECTION_KEY = "direction",
                                *COUNT_KEY = "count", *IDLE_KEY = "Idle_1";

    /// The operators repair the player's town: he keeps the skins that he has.
    bool isByAdmin = false;
    /// By id, the values that have changed.
    Json structures, characters;
    std::vector<std::string> skins;

    void Show(const std::string& inStructureId, const std::string& inAnimation)
    {
        structures.At(inStructureId).Set(ENABLE_KEY, true);
        structures.At(inStructureId).Set(ANIMATION_KEY, inAnimation);
    }
    void Place(const std::string& inCharacterId, Vec2 inCell)
    {
        characters.At(inCharacterId).Set(INDEX_KEY, Text::Format("{0},{1}", inCell.x, inCell.y));
    }
};
