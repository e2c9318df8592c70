#pragma once
#include "engine/draw/Sprite.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/objects/water/WayShapePainter.h"

class BoardTile;
class MRVBitmapFont;
class MTWarpHandler;
class SpriteRenderer;

/// What one layer of the editor shows of a cell. These are pictures only: the level record is the truth.
class MTCell : public MRVBehaviour {
public:
    /// Of its own picture.
    void SetAlpha(float inAlpha);
    void Fields(FieldList& f) override;

protected:
    /// A sprite of the board by a form like "trigger_{0}"; -1 switches the picture off.
    void Show(std::string_view inForm, int inType);

    Ref<SpriteRenderer> _renderer;
};

/// The ground, and what swims on it.
class MTBoardCell : public MTCell {
public:
    /// Takes a tile object, unless it has one.
    void Init();
    void SetBoardTile(int inIndex, int inType);
    void Draw(int inType);
    void SetFloatingObject(int inType);
    void Rotate(float inAngle);

    /// -1 for plain ground and for a hole, which have no tile object.
    int Type() const;
    Ref<::BoardTile> BoardTile() const { return _boardTile; }
    /// All shapes of a waterway are the same, and so are those of a gully.
    bool isSameType(int inType) const;

    // Its piece of a whole, in place of the tile's own picture, until it is drawn again.
    void ShowWaterway(int inIndex, const WayShapeResult& inShape);
    void ShowGully(int inIndex, const StaticWayShapeResult& inShape, bool hasWater);
    void ShowSea(const WayShapeResult& inShape);

    /// Gives back what it has from the game's pools.
    void Clear();
    void Fields(FieldList& f) override;

private:
    void ClearShape();

    Ref<::BoardTile> _boardTile;
    Ref<SpriteRenderer> _floatingObjectRenderer;
    /// The shape of the board, which is seen however dim its tiles are.
    Ref<SceneObject> _floor;
};

/// A block, or the mark of a spawner.
class MTBlockCell : public MTCell {
public:
    void Clear() { _type = 0; }
    /// -1 is nothing.
    void Draw(int inType);
    void DrawBlockPlantCell();
    void SetBlockColor(Color inColor);
    int Type() const { return _type; }

    void Fields(FieldList& f) override;

private:
    Asset<Sprite> _randomImage, _spawnerImage;
    int _type = 0;
};

/// The walls on the four sides of a cell. Other directions are ignored.
class MTStick : public MRVBehaviour {
public:
    /// Puts it up, or takes it down.
    void SetStickAt(int inSide);
    void SetStickVisibleAt(int inSide, bool isVisible);
    void Fields(FieldList& f) override;

private:
    /// Clockwise from the top.
    std::vector<Ref<SpriteRenderer>> _sticks;
};

class MTObstacleCell : public MTCell {
public:
    void Draw(int inType);
    void Clear() { Draw(-1); }
    void SetStickAt(int inSide) { _stick->SetStickAt(inSide); }
    void SetStickVisibleAt(int inSide, bool isVisible) { _stick->SetStickVisibleAt(inSide, isVisible); }
    /// The other position may lie outside the board.
    void SetStickBetween(int inIndex, int inOtherIndex, bool isVisible);

    void Fields(FieldList& f) override;

private:
    Ref<MTStick> _stick;
};

class MTGravityCell : public MTCell {
public:
    void SetGravity(int inIndex, int inType);
    void Fields(FieldList& f) override;

private:
    /// Up, right, down and left; then the same as end points.
    std::vector<Asset<Sprite>> _images;
};

/// The mark of one end of a warp.
class MTWarp : public MTCell {
public:
    /// Of an end that has lost its partner; it shows no number.
    static constexpr int DIRTY_ID = 999;

    void Draw(int inType, int inId);
    void Remove();
    void UpdateId(int inId);
    /// Both -1 while it is free.
    int Id() const { return _id; }
    int Type() const { return _type; }

    void Fields(FieldList& f) override;

private:
    Ref<MRVBitmapFont> _text;
    int _id = -1, _type = -1;
};

/// The marks on the four sides of a cell.
class MTWarpHandler : public MRVBehaviour {
public:
    void Draw(int inType, int inDirection, int inId);
    void RemoveAt(int inDirection);
    void RemoveById(int inId);
    /// None when there is none.
    Ref<MTWarp> GetWarpById(int inId, int inType) const;

    void Fields(FieldList& f) override;

private:
    /// Clockwise from the top.
    std::vector<Ref<MTWarp>> _warps;
};

class MTTriggerCell : public MTCell {
public:
    void SetType(int /*inIndex*/, int inType) { Show("trigger_{0}", _type = inType); }
    int Type() const { return _type; }

    void SetWarpAt(int inType, int inSide, int inId) { _warp->Draw(inType, inSide, inId); }
    void RemoveWarpAt(int inSide) { _warp->RemoveAt(inSide); }
    void RemoveWarpById(int inId) { _warp->RemoveById(inId); }
    void UpdateWarpId(int inOldId, int inNewId, int inType);
    bool HasWarpById(int inId, int inType) const { return bool(_warp->GetWarpById(inId, inType)); }

    void Fields(FieldList& f) override;

private:
    Ref<MTWarpHandler> _warp;
    int _type = -1;
};

/// A view that can be told to come and go.
class MTICell {
public:
    virtual void Show() = 0;
    virtual void Hide() = 0;
};

/// What grows on a position above or below the board.
class MTEdgeTileCell : public MTCell, public MTICell {
public:
    void SetDeco(int inType) { MTCell::Show("tileDeco_{0}", inType); }
    /// It is seen in every mode.
    void Show() override {}
    void Hide() override {}
};

class MTSelectedCell : public MTCell {
public:
    /// Lights up once.
    void Display();
};
