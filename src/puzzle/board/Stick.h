#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/board/ObstacleData.h"

/// The picture of a wall between two cells, or between a cell and the spawner outside it.
class Stick : public MRVBehaviour {
public:
    void Init(const NormalStickData& inData);
};
