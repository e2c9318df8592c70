/*
 * Draws the row of stages and shows how far the player has come. SetCurrentStage stores the
 * current stage, and ResetCell picks the look of a cell by comparing its stage with that number.
 * Stages count from 1, cells from 0.
 */
#include "worldmap/scene/hud/StageList.h"
#include "engine/interface/Button.h"
#include "server/data/statics/Statics.h"

COMPONENT(StageStone);
COMPONENT(StageList);

void StageStone::Show(EState inState)
{
    constexpr const char* STONES[] = {"Sprites/Interface/round_orange", "Sprites/Interface/round_green",
                                      "Sprites/Interface/round_grey"};
    // The values of EState index STONES, so both must keep the same order.
    GetComponent<Image>()->SetSprite(Sprite::Load(STONES[inState]));
    GetComponent<Button>()->SetInteractable(inState != AHEAD);
    _number->SetText(std::to_string(cellIndex + 1));
    _star->SetActive(inState == CLEARED);
}

void StageList::SetCurrentStage(int inStage)
{
    _current = inStage;
    // A current stage beyond the static table still gets a stone: with 40 stages there and stage
    // 41 current, the row has 41 cells.
    SetTotalCellCount(std::max(int(Statics::Instance().stage.size()), inStage));
    Refresh();
    LocateCell(std::max(inStage - 1, 0), ERangeAnchor::CENTER);
}

void StageList::ResetCell(int, int, MRVBaseTableViewCell& inCell)
{
    const int stage = inCell.cellIndex + 1;
    static_cast<StageStone&>(inCell).Show(stage < _current    ? StageStone::CLEARED
                                          : stage == _current ? StageStone::CURRENT
                                                              : StageStone::AHEAD);
}
