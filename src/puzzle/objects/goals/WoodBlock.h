#pragma once
#include "puzzle/board/Block.h"

/// A crate, of one to five levels. It is only a picture: while it is hit it hides behind a `WoodEffect`.
class WoodBlock : public Block {
public:
    void Init(int inIndex, int inType) override;
    void GetAttacked() override;
    void Remove(int inAnimationType, Callback<int> onCellFree) override;
    void PushBlock();

protected:
    void InitAnimator(int /*inType*/) override {}

private:
    void OnHit();
};
