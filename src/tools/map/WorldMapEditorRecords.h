#pragma once
#include "engine/Asset.h"
#include "worldmap/map/BaseMapObjectData.h"

class Sprite;

// What an editor of the town keeps for the things that it places. `ToJson` gives an entry of the map file.

/// What a tap does while a thing plays that animation.
struct BaseWorldMapEditorContainerAnimationScriptPair {
    std::string _popupName, _scriptName, _animationName;
    BaseMapObjectData::ECharacterType _withCharacterType = BaseMapObjectData::ECharacterType::NONE;

    Json ToJson() const;
};

/// How the editor shows a shape.
struct WorldMapEditorShape {
    bool _visible = true, _locked = false;
    Color _areaColor{1, 0, 0, 1};

    bool drawable() const { return _visible && !_locked; }
};

/// The cells that a thing blocks, or the corners of an area.
struct WorldMapEditorPolygon : WorldMapEditorShape {
    /// With commas between them.
    std::string _areaNames = "Idle_1";
    std::vector<TileIndexer> indexList;

    Json ToJson() const;
};

struct WorldMapEditorPolygonArea {
    std::string _areaName = "Idle_1";
    std::vector<TileIndexer> _indexes;
    bool _visible = false;
    Color _areaColor{1, 0, 0, 1};
};

/// A place where an animal comes by.
struct WorldMapEditorPolygonDirection : WorldMapEditorShape {
    TileIndexer index;
    EWalkingAnimalDirection _direction = EWalkingAnimalDirection::NONE;

    Json ToJson() const;
};

struct WorldMapEditorRect {
    TileRect _rect;

    int64_t leftIndex() const { return _rect.x; }
    int64_t rightIndex() const { return leftIndex() + _rect.width; }
    int64_t bottomIndex() const { return _rect.y; }
    int64_t topIndex() const { return bottomIndex() + _rect.height; }
};

/// The brush for the ground.
struct WorldMapEditorTileMaker {
    Asset<Sprite> brushImage;
    int brushScale = 1;
};
