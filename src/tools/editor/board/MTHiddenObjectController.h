#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/level/HiddenObjData.h"

/// The mark of a creature that was hidden by hand.
class MTHiddenObject : public MRVBehaviour {
public:
    static constexpr HiddenObjData::Size SIZES[] = {{2, 1}, {1, 2}, {4, 2}, {2, 4}};
    /// Of the ground through which it is to be seen.
    static constexpr float GROUND_ALPHA = 0.5f;

    void Clear() { sceneObject().DestroyNow(); }
};

/// Hides creatures under the board, where they fit.
class MTHiddenObjectController {
public:
    void Init(Ref<SceneObject> inContainer) { _container = inContainer; }

    /// With its upper left corner on the cell. Type -1 takes away the one that covers the cell.
    void SetObject(int inIndex, int inType, int inWidth, int inHeight);
    void AddObject(const HiddenObjInfo& inObject);
    void RemoveObject(int inIndex);
    /// From the level record.
    void UpdateHiddenObject();
    void Clear();

private:
    struct Placed {
        HiddenObjInfo info;
        Ref<MTHiddenObject> marker;
    };
    static bool IsOnBoard(const HiddenObjInfo& inObject);
    std::vector<Placed>::iterator Covering(int inIndex);
    void DrawObject(const HiddenObjInfo& inObject);

    Ref<SceneObject> _container;
    /// In the order of their placing.
    std::vector<Placed> _placed;
};
