#pragma once
#include "puzzle/presentation/background/EdgeTileMaker.h"

/// Lays out the ground of a stage: the land, the floor of the board, the turf around it, and a shade under
/// the counters at the left.
class InGameBGController : public MRVBehaviour {
public:
    void Init();

private:
    void InitTiles();
    void CreateSideLayer();

    InGameBGPainter& Painter() { return *GetComponent<InGameBGPainter>(); }

    EdgeTileMaker _edgeTileMaker;
};
