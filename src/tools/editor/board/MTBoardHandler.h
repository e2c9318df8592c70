#pragma once
#include "tools/editor/board/MTBlockPlantController.h"
#include "tools/editor/board/MTBoardObjectHandlers.h"
#include "tools/editor/board/MTHiddenObjectController.h"
#include "tools/editor/board/MTInput.h"

class MTCellController;
class MTMenuTab;

/// Turns clicks on the editor's board into changes of the level record and of its views, by the menu's mode.
class MTBoardHandler : public MRVBehaviour {
public:
    void Init();
    void Clear();
    /// From the level record.
    void UpdateBoard();
    void ResetBoard(int inKind);

    /// A click: the left button puts down what the palette has chosen, the right one takes away.
    void SetObject(int inIndex, bool isLeft);
    /// A double click: opens the panel of what is there.
    void ModifyObject(int inIndex, bool isLeft = true);

    /// With a floating type of 0 or more, that is set in place of the ground.
    void SetBoardTileAt(int inIndex, int inType, int inFloatingType);
    void SetSealShorelineAround(int inIndex);
    /// The same once more takes it away.
    void SetFloatingTypeAt(int inIndex, int inType);
    void RemoveFloatingTypeAt(int inIndex);
    void SetTileDecoTypeAt(int inIndex);
    void ModifyBoardTileObject(int inIndex, int inType);

    void SetBlockAt(int inIndex, int inType);
    void OpenWarningPopupRemoveBunny(int inIndex, int inType);
    void ModifyBlockObjectAt(int inIndex, int inType, int inKey);
    /// On a cell without ground.
    void SetBlockPlant(int inIndex, int inType);
    void ModifyBlockPlantAt(int inIndex);
    /// Shows whether the level has a spawner there.
    void UpdateBlockPlantAt(int inIndex);

    void SetObstacleAt(int inIndex, int inType);
    void SetGravityAt(int inIndex, int inType);
    /// Others that flow into the same cell become end points.
    void ModifyAdjacentGravity(int inIndex, int inType);
    void SetTriggerAt(int inIndex, int inType);
    void ModifyTriggerAt(int inIndex);
    const MTWarpController& Warps() const { return _triggerHandler->Warps(); }
    void SetHiddenObjAt(int inIndex, int inType, int inWidth, int inHeight);

    /// The level of what has layers, 1 to 5.
    int DetectKeyboardInput() const;
    void ClearKeyInput() { _inputKeyController.Clear(); }

    MTCellController& CellController() const;
    const std::vector<Ref<MTBoardCell>>& BoardCells() const;
    static MTMenuTab& MenuTab();

protected:
    void OnUpdate() override;

private:
    void SetOutside(int inIndex);
    void SetGround(int inIndex, int inType);

    MTTouchController _touchController;
    MTInputKeyController _inputKeyController;
    MTHiddenObjectController _hiddenObjController;
    // From Init to Clear.
    std::optional<MTBlockPlantController> _blockPlantController;
    std::optional<MTBoardObstacleHandler> _obstacleHandler;
    std::optional<MTBoardTriggerHandler> _triggerHandler;
};
