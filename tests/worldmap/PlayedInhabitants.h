#pragma once
#include "engine/motion/Figure.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "worldmap/PlayedTown.h"
#include "worldmap/characters/CharacterManager.h"

/// A town whose friends do only what the test tells them.
class PlayedInhabitants : public PlayedTown {
protected:
    static constexpr const char *BRUMBLE = "CHAR_BRUMBLE", *POKKO = "CHAR_POKKO", *TUNDO = "CHAR_TUNDO",
                                *TILLY = "CHAR_TILLY", *RUSTY = "CHAR_RUSTY";
    /// Free cells: in front of the house, and on both sides of the fountain.
    static constexpr TileIndexer HOME{40, 69}, BEFORE_FOUNTAIN{56, 70}, BEHIND_FOUNTAIN{64, 70},
        FOUNTAIN{60, 70};

    void SetUp() override
    {
        Start();
        Town().ScriptEventManager()->StopIdleEvent();
    }
    static CharacterManager& Friends() { return *Town().CharacterManager(); }
    static Vec3 Iso(TileIndexer inCell) { return ExtensionMethod::ConvertToIsoPosition(inCell); }
    static Vec2 World(TileIndexer inCell) { return ExtensionMethod::ConvertToWorldPosition(inCell, 0).XY(); }
    static CharacterObject& Put(const std::string& inId, TileIndexer inCell)
    {
        Friends().CreateCharacter({}, inId, Vec2(inCell.x, inCell.y), true, true);
        return *Friends().GetCharacter(inId);
    }
    static Figure& FigureOf(const Component& inActor)
    {
        return *inActor.sceneObject().GetComponentBelow<Figure>();
    }

    using Reports = std::vector<bool>;
    Reports reports;
    const Callback<bool> report =
        Callback<bool>::Free([this](bool inIsSuccess) { reports.push_back(inIsSuccess); });
};
