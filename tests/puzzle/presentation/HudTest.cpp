#include "base/HeardLog.h"
#include "puzzle/TestStage.h"
#include "puzzle/cells/BlockGoal.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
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

// The panel and the popups ask for it by another name than the bubble of a lesson.
TEST(Hud, EveryKindOfGoalHasItsPictureUnderBothNames)
{
    const HeardLog log;
    InGameResourceManager& sprites = InGameResourceManager::It();
    sprites.LoadResources();
    using namespace EBlockTypeUtil;
    for (int block = BLOCK_TYPE_START; block < BLOCK_TYPE_END; ++block) {
        if (!IsMissionType(block) || IsSpecialBlock(block) || GoalOfHit(block) != block)
            continue;
        sprites.GetSprite(Text::Format("blocks_{0}", block), "UI");
        sprites.GetSprite(Text::Format("blocks_{0}", block));
    }
    for (const char* name :
         {"UI_boardTiles_11", "boardTiles_10011", "UI_hiddenObjects_1", "hiddenObjects_100001"})
        sprites.GetSprite(name);
    EXPECT_EQ(log.troubles, std::vector<std::string>());
}
