#pragma once
#include "engine/draw/SpriteRenderer.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "server/data/rows/World.h"

class IsoTransform;
class WorldObjectManager;

/// A single cell of ground as an object of its own, for tools; the town lays its ground in tile sets.
class TileObject : public MRVBehaviour {
public:
    using EWorldObjectType = ServerStatics::WorldStructure::EType;

    void Init(EWorldObjectType inType, std::string inId);
    void Init(WorldObjectManager&, EWorldObjectType inType, std::string inId)
    {
        Init(inType, std::move(inId));
    }
    EWorldObjectType type() const { return _type; }
    const std::string& id() const { return _id; }

    void SetGridPosition(Vec2 inIndex) { _gridPos = inIndex; }
    Vec2 GridPos() const { return _gridPos; }
    Vec2 IndexGrid() const { return _gridPos; }
    Ref<IsoTransform> isoTransform() const;

    /// By its name in the bundle "tiles"; "" shows nothing, and one that is missing changes nothing.
    void SetSprite(std::string_view inPath);
    void SetSprite(Asset<Sprite> inSprite);
    /// Only for the event editor.
    Ref<SpriteRenderer> Image() const;
    void SetActive(bool inIsActive);

    void CheckArea(bool isOpen) { isLockArea = !isOpen; }
    bool isLockArea = false;

    void Fields(FieldList& f) override { f("_image", _image); }

private:
    Ref<SpriteRenderer> _image;
    std::string _id;
    EWorldObjectType _type{};
    Vec2 _gridPos;
};
