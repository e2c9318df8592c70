/*
 * Slides the two bars over the town in and out, keeps the stage label and the row of stages in
 * step with the server model, and opens the popup that starts a stage. OnStart puts SetWorldMapUI
 * behind Services, so that callers can move the bars without knowing this class, and listens for
 * stage_info.
 */
#include "worldmap/scene/hud/WorldMapUI.h"
#include "app/popups/SimplePopup.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/items/popups/PopupInGameStart.h"
#include "server/data/rows/Stage.h"
#include "ui/PopupManager.h"
#include "worldmap/scene/hud/StageList.h"

COMPONENT(WorldMapUI);

void WorldMapUI::Fields(FieldList& f)
{
    f("topUI_ani", _top.animator)("bottomUI_ani", _bottom.animator);
    f("_stageIdx", _stageIdx)("_btnStartStage", _btnStartStage)("stages", _stages);
}

void WorldMapUI::OnStart()
{
    Services.ShowWorldMapBars = [me = Ref<WorldMapUI>(this)](bool inTop, bool inBottom, bool inIsForced) {
        if (me)
            me->SetWorldMapUI(inTop, inBottom, inIsForced);
    };
    ServerModel::Instance().AddEventListener({this, &WorldMapUI::OnStageInfo},
                                             ServerModel::EEventListenerKey::stage_info);
    OnStageInfo();
}

void WorldMapUI::OnStageInfo(ServerModel::EEventListenerKey)
{
    const int stage = ServerModel::Instance().currentStage();
    _stageIdx->SetText(ProjectExtensions::Locale("POPUP_TEXT_START") + " " + std::to_string(stage));
    _stages->SetCurrentStage(stage);
}

// ---- The bars

void WorldMapUI::SetWorldMapUI(bool topShow, bool bottomShow, bool bForce)
{
    _top.Show(topShow, bForce);
    _bottom.Show(bottomShow, bForce);
}

void WorldMapUI::Bar::Show(bool inIsShown, bool inIsForced)
{
    // The exchange stores the new state and yields the old one, so a clip plays on a change or
    // when forced. Since isShowing starts as true, a first unforced Show(true) plays nothing,
    // while Show(false) plays "hide".
    if (std::exchange(isShowing, inIsShown) != inIsShown || inIsForced)
        animator->Play(inIsShown ? "show" : "hide");
}

// ---- To the stages

void WorldMapUI::OnButtonEvent(Ref<Button> inButton)
{
    if (!_bottom.isShowing)
        return;
    // A stone stands for its own stage, so cellIndex 6 opens stage 7; a button without a stone
    // opens the current stage.
    const auto stone = inButton->GetComponent<StageStone>();
    ShowPopupPuzzle(stone ? stone->cellIndex + 1 : ServerModel::Instance().currentStage());
}

void WorldMapUI::ShowPopupPuzzle(int inStage)
{
    const std::string id = ResourceName::GetStageID(inStage);
    // The current stage can lie past the end of the static table, and then there is no row to
    // start from.
    if (!ServerStatics::Stage::GetById(id))
        return SimplePopup::Alert("POPUP_COMMON_WAIT_FOR_UPDATE");
    PopupManager::Instance().Show<PopupInGameStart>({}, {}, {{PopupInGameStart::EParam::STAGE_ID, id}});
}
