#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// The gate at one end of a warp. Sides are of `EDirection4`.
class WarpObject : public MRVBehaviour {
public:
    void Init(int inIndex, int inDirection, bool isSrcWarp);
    /// A block passes.
    void DisplayWarpAnimation();

    int Index() const { return _index; }
    int Direction() const { return _direction; }
    bool IsSrcWarp() const { return _isSrcWarp; }

    void Fields(FieldList& f) override;

private:
    void AdjustPosition();
    void Rotate();
    void DisplayIdle();

    Ref<SceneObject> _entrance, _exit;
    int _index = -1, _direction = -1;
    bool _isSrcWarp = false;
};
