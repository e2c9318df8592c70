/*
 * Declares components without members, whose type alone carries the meaning, and a singleton that
 * holds the names of the layers. Four of the markers share a container base, so code can ask for
 * the family or for one kind.
 */
#pragma once
#include "foundation/lifetimes/Singleton.h"

// They tell an editor of the town what kind of content an object stands for.

class BaseWorldMapEditorContainer : public Component {};
class WorldMapEditorStructure : public BaseWorldMapEditorContainer {};
class WorldMapEditorCarpet : public BaseWorldMapEditorContainer {};
class WorldMapEditorEnvStructure : public BaseWorldMapEditorContainer {};
class WorldMapEditorEnvCarpet : public BaseWorldMapEditorContainer {};
class WorldMapEditorTileTransform : public Component {};
// Is a WorldMapEditorTileTransform too, so a test for that type alone doesn't tell the two apart.
class WorldMapEditorTileCover : public WorldMapEditorTileTransform {};
class WorldMapEditorActivityPosition : public Component {};
class WorldMapEditorAnimal : public Component {};
class WorldMapEditorArea : public Component {};
class WorldMapEditorCharacterRespawnArea : public Component {};
class WorldMapEditorGroup : public Component {};
class WorldMapEditorTileGroup : public Component {};

class WorldMapEditorMenu : public Singleton<WorldMapEditorMenu> {
public:
    // The values run from 0 for Tiles to 8 for Animals; a name put in between shifts those after
    // it.
    enum class ELayerName {
        Tiles,
        TileCovers,
        Carpets,
        Structures,
        EnvStructures,
        EnvCarpets,
        Areas,
        CharacterRespawnAreas,
        Animals
    };
};
