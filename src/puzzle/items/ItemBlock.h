#pragma once
#include "puzzle/board/Block.h"

class BlockAnimatorV2;

/// A special block that comes onto the board from the right edge of the screen and takes the place of the
/// block on one cell.
class ItemBlock : public Block {
public:
    void Play(int inIndex, Callback<> onSettled);
    void Clear() override;

protected:
    /// Brings it to the cell, and calls `MoveComplete` there.
    virtual void Travel(Vec2 inTo) = 0;
    void MoveComplete();

private:
    Callback<> _onSettled;
};

/// Two of them leap in, each over its own shadow.
class CrabooBlock : public ItemBlock {
public:
    static constexpr float BEZIER_TIME = 0.6f;

    void Clear() override;
    void Fields(FieldList& f) override { f("shadow", _shadow); }

private:
    void Travel(Vec2 inTo) override;

    Ref<SceneObject> _shadow;
};

/// Runs in along its row.
class SkunkBlock : public ItemBlock {
    void Travel(Vec2 inTo) override;
};
