#pragma once
#include "base/OrderedMap.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/rules/MissionPanel.h"

class Block;
class Label;
class MissionItem;

/// The goal panel. A collected block flies to its goal and is shown in the count when it lands; until all
/// have landed, the board isn't settled.
class InGameMissionUI : public MRVBehaviour, public MissionPanel {
public:
    /// The goals appear one a frame.
    void Init();
    void Clear();
    void SetVisible(bool isVisible) { _panel->SetActive(isVisible); }

    /// Brings a removed goal block here and calls its `OnArrivedAtUI`.
    void FlyBlock(Block& inBlock);
    /// It has arrived, and goes back to its pool.
    void UpdateMissionUI(Block& inBlock);
    /// Something else has: true when nothing more of its kind is on its way.
    bool UpdateMissionBlockUI(int inType);
    /// All that is on its way. Who flies by himself adds himself at his start.
    int FlyingBlockCount = 0;
    /// In seconds, from the first column.
    static float GetBlockFlyingTime(int inType);

    /// What is left to collect, as shown; -1 when it is no goal.
    int GetMissionUIItemCount(int inType) const;
    Vec3 GetMissionUIPosition(int inType) const;

    int GetMissionItemCurrentUICount(int inKey) const override;
    void UpdateMission(int inKey, int inCount) override;
    void UpdateTurn(int inCount) override;
    void UpdateTime(float inSeconds) override;
    bool IsCovered() const override;

    void Fields(FieldList& f) override;

private:
    Routine Co_InitMissionUI();
    void SetMissionItemPositionForMaptool(MissionItem& outItem, size_t inIndex, size_t inCount);
    Ref<MissionItem> Item(int inType) const;

    Ref<SceneObject> _panel, _container;
    Ref<Label> _title;
    /// By the keys of the goals.
    OrderedMap<int, Ref<MissionItem>> _items;
};
