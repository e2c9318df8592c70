#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/StageBoard.h"

/// Holds the layers of the scene and sets them up. While it lives, the rules see the blocks on them.
class LayerHandler : public MRVBehaviour {
public:
    /// Enters the layers in the `LayerManager`, and puts up walls and pretzels first: ground, driver and
    /// blocks ask for them.
    void PreInit();
    /// All other layers.
    void Init();

    void Fields(FieldList& f) override;

private:
    /// Those of the scene, as its template names them.
    LayerManager _layers;
    std::optional<StageBoard> _board;
};
