#pragma once
#include "engine/Component.h"

class Image;
class PopupNormalMissionList;
class TableViewNormalMissionListCell;
namespace ServerStatics {
struct Mission;
}

/// The rows of the list of missions, one for each. When it opens, those that were done since the last time
/// are ticked and leave, the others close up, and new ones come in. The device remembers which the player has
/// seen.
class TableViewNormalMissionList : public Component {
public:
    using Mission = ServerStatics::Mission;
    using Cell = TableViewNormalMissionListCell;

    /// Makes the rows at once; they begin to move with `StartAnimation`.
    void Reset(int inAreaId, Ref<PopupNormalMissionList> inParent, bool inTutorial);
    void StartAnimation() { _animating = true; }
    void FixScroll() { SetScroll(false); }
    void UnfixScroll() { SetScroll(true); }
    /// The chapter that the missions belong to; "" without any.
    std::string GetSampleSubType() const;

    void AdjustScrollContentSize(size_t inCellCount);
    float GetCellPosY(size_t inIndex) const;
    Ref<Cell> CreateCell(size_t inIndex, const Mission& inData, bool isClearedMission);

    void Fields(FieldList& f) override;

protected:
    void OnUpdate() override { UpdateGradations(); }

private:
    using Cells = std::vector<Ref<Cell>>;
    bool IsUnlockedNow(const Mission& inMission);
    Routine UpdateCells();
    Routine Co_TickOff(Cells inFinished, Cells inShown);
    Routine Co_CloseUp(Cells inShown);
    Routine Co_BringIn();
    void SetScroll(bool inIsElastic);
    void UpdateGradations();
    float CellHeight() const;

    Ref<SceneObject> _content;
    Ref<Cell> _tempcell;
    float _topBorder = 0, _bottomBorder = 0, _spaceY = 0;
    Ref<Image> _frontGradation, _backGradation;

    Ref<PopupNormalMissionList> _parent;
    /// Those that were there before, those that were done since, and those that come now.
    std::vector<const Mission*> _missionList, _clearMissionList, _aliveMissionList;
    /// Groups whose row stays, and ticks one more box.
    std::vector<std::string> _checkedGroupType;
    bool _animating = false, _isTutorial = false;
};
