#pragma once
#include "puzzle/objects/goals/PopcornBlock.h"

/// Never goes. With every third hit it throws a batch of popcorn, and all blocks stand still until that has
/// landed.
class PopcornMachineBlock : public Block {
public:
    static constexpr int MAX_HIT_COUNT = 3;
    static constexpr float CREATE_POPCORN_DELAY_TIME = 0.3f;

    void Init(int inIndex, int inType) override;
    void ReInit(int inIndex, int inType) override;
    void Clear() override;
    void GetAttacked() override;

    /// By the hits since the last batch.
    static int GetIdleAnimationType(int inCount);
    static int GetRemovalAnimationType(int inCount);

private:
    void DisplaySound() const;
    void DrawHits(int inCount);
    void StartBatch();
    void OnCreatePopcorn(Ref<PopcornBlock> inBlock);
    Routine Co_EndBatch();

    int _currentHitCount = 0;
    /// What has found no cell once is not thrown again.
    int _makingCount = 0;
    std::vector<Ref<PopcornBlock>> _createdPopcorns;
    bool _isCreating = false;
};

class PopcornMachineAniController : public ObjectAniController {
public:
    static constexpr const char* STATENAME_PREFIX = "FX1_PopcornMachine_0_";

    PopcornMachineAniController(SceneObject& inBlock, int inType)
        : ObjectAniController(inBlock, inType, STATENAME_PREFIX)
    {
    }
};
