#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/cells/TypeMap.h"

class BoardEffector;
class BoardTile;
class FloatingObject;
class GullyPainter;
class SealSeaController;
class WaterwayPainter;

/// The pictures of the ground: a tile for each cell that is more than plain.
class BoardLayer : public MRVBehaviour {
public:
    BoardLayer();
    ~BoardLayer() override;

    void Init();
    /// Channels and the sea, which paint themselves over the tiles.
    void InitControllers();
    void Clear(bool isRestart);

    /// Hits the ice of a cell.
    void RemoveAt(int inIndex);
    /// A plain tile, unless the cell has one.
    void AddBoardTileAt(int inIndex);

    Ref<BoardTile> GetBoardTileAt(int inIndex) const { return IsCell(inIndex) ? _tiles[inIndex] : nullptr; }

    // ---- Pads: see `FloatingObjectManager`

    void MoveFloatingObject(int inSrcIndex, int inDstIndex, float inSeconds);
    void SinkRise(int inSinkingIndex, int inRisingIndex, float inSeconds);
    Ref<FloatingObject> GetFloatingObjectAt(int inIndex) const;
    Ref<SceneObject> FloatingObjectContainer() const { return _floatingObjectContainer; }

    BoardEffector& Effector() const;
    /// None when the stage has no such ground.
    ::WaterwayPainter* WaterwayPainter() const { return _waterwayPainter.get(); }
    ::GullyPainter* GullyPainter() const { return _gullyPainter.get(); }
    ::SealSeaController* SealSeaController() const { return _sealSeaController.get(); }

    void Fields(FieldList& f) override { f("Pads", _floatingObjectContainer); }

private:
    void AddTile(int inIndex, int inType);

    std::array<Ref<BoardTile>, CELL_COUNT> _tiles;
    Ref<SceneObject> _floatingObjectContainer;
    std::unique_ptr<::WaterwayPainter> _waterwayPainter;
    std::unique_ptr<::GullyPainter> _gullyPainter;
    std::unique_ptr<::SealSeaController> _sealSeaController;
};
