#pragma once
#include "puzzle/presentation/background/EdgeTileMaker.h"

/// Lays out the ground of a stage: the land and what stands at its left side, the floor of the board, and the
/// turf around it.
class InGameBGController : public MRVBehaviour {
public:
    void Init();

private:
    void InitTiles();
    void CreateSideLayer();

    InGameBGPainter& Painter() { return *GetComponent<InGameBGPainter>(); }

    EdgeTileMaker _edgeTileMaker;
};
