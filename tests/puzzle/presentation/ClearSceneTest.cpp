#include "app/PlayedStage.h"
#include "puzzle/presentation/hud/InGameClearCharacter.h"

using ClearScene = PlayedStage;

TEST_F(ClearScene, Pictures)
{
    Begin(FIRST_STAGE);
    Win();
    const auto showWhen = [](const char* inPicture, auto inCome) {
        RunUntil([&] { return inCome() && inCome()->sceneObject().IsActive(); });
        FrameLoop::Steps(45);
        Save(inPicture);
    };
    showWhen("clear-cheer", [] { return Scenes::FindComponent<InGameClearMiren>(); });
    showWhen("clear-star", [] { return Scenes::FindComponent<InGameClearPokko>(); });
    Show(400, 900);
    EXPECT_TRUE(Canvas::ObjectAt({200, 890})) << "The star waits for a tap anywhere";
    GoHome();
}
