#include "puzzle/TestStage.h"
#include "puzzle/presentation/hud/InGameMissionUI.h"
#include "puzzle/presentation/hud/InGameSettingPanel.h"
#include "puzzle/presentation/hud/InGameUI.h"

TEST(Hud, TheGoalsStayWhileTheSettingsAreOpen)
{
    TestStage stage({"12132", "21213"});
    stage.Run(2);
    const auto hud = LayerManager::It().InGameUI;
    const float place = hud->MissionUI()->transform().Position().x;
    hud->SettingPanel()->OpenPanel();
    stage.Run(1);
    EXPECT_TRUE(hud->SettingPanel()->PanelOpened());
    EXPECT_EQ(hud->MissionUI()->transform().Position().x, place);
}
