#include "base/HeardLog.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/interface/Canvas.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/TestStage.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/cells/BlockGoal.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "puzzle/presentation/combo/ComboText.h"
#include "puzzle/presentation/hud/InGameMissionUI.h"
#include "puzzle/presentation/hud/InGameSettingPanel.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "ui/MRVBitmapFont.h"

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

TEST(Hud, LeavesTheWholeBoardFreeOnAnyScreen)
{
    TestStage stage(std::vector<std::string_view>(ROW_COUNT, "12345123451"));
    constexpr Vec2 SCREENS[] = {{1600, 720},  {1136, 640}, {1024, 768},
                                {1280, 1024}, {720, 1280}, {720, 1600}};
    for (const Vec2 screen : SCREENS) {
        Screen::SetSize(int(screen.x), int(screen.y));
        stage.Run(0.1f);
        const auto panel = Scenes::FindObject("MissionUI/panel");
        const Rect taken = panel->GetComponentAbove<Canvas>()->PixelsOf(panel->rectTransform());
        constexpr Vec2 half{GameConfig::BLOCK_WIDTH / 2, GameConfig::BLOCK_HEIGHT / 2};
        const auto pixel = [](Vec2 inPoint) { return Camera::Main()->WorldToScreen(inPoint).XY(); };
        const Vec2 from = pixel(Coordinate::ToBlockPosition(CELL_COUNT - COLUMN_COUNT) - half);
        const Vec2 to = pixel(Coordinate::ToBlockPosition(COLUMN_COUNT - 1) + half);
        EXPECT_TRUE(from.x > taken.x + taken.width && from.y > 0 && to.x < screen.x && to.y < screen.y)
            << screen.x << " by " << screen.y;
    }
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
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

// The popups show the same goals from the left.
TEST(Hud, ShowsTheGoalsOfALevelFromAbove)
{
    const TestStage stage(std::vector<std::string_view>(ROW_COUNT, "12345123451"), 20,
                          [](StageData& outLevel) {
                              outLevel.MissionData.Edit().SetCollectItem(EBlockType::NORMAL_YELLOW, 10);
                          });
    float above = FLT_MAX;
    for (const auto& [key, count] : StageDataManager::It().StageData.MissionData->GetItems()) {
        const float height = LayerManager::It().InGameUI->MissionUI()->GetMissionUIPosition(key).y;
        EXPECT_LT(height, std::exchange(above, height));
    }
}

TEST(Hud, ShowsTheCountOfAChainAlsoAboveTheHighestBlocks)
{
    TestStage stage(std::vector<std::string_view>(ROW_COUNT, "12345123451"));
    const auto text = InGameObjectPoolManager::It().ComboEnergyFactory.GetComboText();
    text->DisplayCombo(Coordinate::ToBlockPosition(5), 4, {});
    stage.Run(1.2f);
    const SceneObject& digit = text->sceneObject().GetComponentBelow<MRVBitmapFont>()->sceneObject().Child(0);
    const Rect place = digit.GetComponentAbove<Canvas>()->PixelsOf(digit.rectTransform());
    EXPECT_LE(place.y + place.height, Screen::Height());
}
