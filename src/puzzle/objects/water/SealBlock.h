#pragma once
#include "puzzle/board/Block.h"
#include "puzzle/presentation/animation/ObjectAniController.h"

/// A seal on dry land. Only the sea takes it: see `SealSeaController`.
class SealBlock : public Block {
public:
    /// It plays in the water before it leaves its cell; only then the goal panel shows it.
    void Remove(int inAnimationType, Callback<int> onCellFree) override;
};

class SealBlockAniController : public ObjectAniController {
public:
    static constexpr const char* STATENAME_PREFIX = "FX1_Seal_0_";

    SealBlockAniController(SceneObject& inBlock, int inType)
        : ObjectAniController(inBlock, inType, STATENAME_PREFIX)
    {
    }
};
