/*
 * Registers the marker classes and the menu with COMPONENT, one line for each; they have no method
 * bodies that would need defining here.
 */
#include "tools/map/WorldMapEditorMarkers.h"

COMPONENT(BaseWorldMapEditorContainer);
COMPONENT(WorldMapEditorStructure);
COMPONENT(WorldMapEditorCarpet);
COMPONENT(WorldMapEditorEnvStructure);
COMPONENT(WorldMapEditorEnvCarpet);
COMPONENT(WorldMapEditorTileTransform);
COMPONENT(WorldMapEditorTileCover);
COMPONENT(WorldMapEditorActivityPosition);
COMPONENT(WorldMapEditorAnimal);
COMPONENT(WorldMapEditorArea);
COMPONENT(WorldMapEditorCharacterRespawnArea);
COMPONENT(WorldMapEditorGroup);
COMPONENT(WorldMapEditorTileGroup);
COMPONENT(WorldMapEditorMenu);
