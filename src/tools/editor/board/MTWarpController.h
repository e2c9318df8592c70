#pragma once
#include "tools/editor/board/MTCells.h"

struct WarpData;

/// One end of a warp, between a cell with ground and a position without. Blocks pass from the first index to
/// the second: out of the board at an entrance, into it at an exit.
struct MTWarpInfo {
    int id = -1, lhsIndex = -1, rhsIndex = -1;
    /// `WARP_IN` or `WARP_OUT`; -1 for no end at all.
    int type = -1;
};

/// Places and numbers the ends of warps. An entrance and an exit of the same id are a warp of the level.
class MTWarpController : public Tracked {
public:
    explicit MTWarpController(std::vector<Ref<MTTriggerCell>> inCells) : _cells(std::move(inCells)) {}
    void Clear() { _warps.clear(); }

    /// On a side of the cell. Type -1 takes the end there away, with its partner.
    void SetWarpAt(int inIndex, int inType, int inDirection);
    /// Shows a warp that the level has.
    void SetWarpAt(int inId, const WarpData& inWarp);
    bool HasWarp(int inIndex, int inDirection) const;
    bool CheckWarpAlreadyHad(int a, int b) const { return GetWarpInfoByIndex(a, b).type != -1; }

    /// An error line for each end without a partner: the level's file has only pairs.
    void NameLoneEnds() const;

    /// Opens the panel for the end's id.
    void Modify(int a, int b);
    void OnWarpInfoModified(int a, int b, int inOldId, int inNewId);

    /// The smallest that no end of the kind has.
    int GenerateWarpID(int inType) const;
    void ConnectWarpById(int inId);
    /// The first entrance and the first exit of that id.
    void RemoveWarps(int inId);
    void UpdateWarpId(int inType, int inOldId, int inNewId)
    {
        Renumber(GetWarpInfoById(inOldId, inType), inNewId);
    }

    /// The indices in either order.
    MTWarpInfo GetWarpInfoByIndex(int a, int b) const;
    MTWarpInfo GetWarpInfoById(int inId, int inType) const;
    Ref<MTTriggerCell> GetTriggerCellByWarpId(int inId, int inType) const;

    // As the level's record of a warp names an end; the direction is of `EDirection4`.
    static int GetSrcIndex(int a, int b, int inType);
    static int GetDirection(int a, int b, int inType);

private:
    void Add(const MTWarpInfo& inEnd);
    void Remove(const MTWarpInfo& inEnd);
    void Renumber(const MTWarpInfo& inEnd, int inId);
    static void Disconnect(const MTWarpInfo& inEnd);
    /// The cell that shows its mark, and the side.
    std::pair<Ref<MTTriggerCell>, int> MarkerOf(const MTWarpInfo& inEnd) const;

    /// Entrances and exits, the oldest first.
    std::vector<MTWarpInfo> _warps;
    std::vector<Ref<MTTriggerCell>> _cells;
};
