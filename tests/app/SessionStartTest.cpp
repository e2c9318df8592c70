#include "PlayedGame.h"
#include "foundation/helpers/TimeUtil.h"
#include "server/client/session/SessionManager.h"
#include "server/data/statics/Statics.h"
#include "ui/PopupManager.h"

using SessionStart = PlayedGame;

TEST_F(SessionStart, WhileTheServerIsClosedTheGameWaitsAtTheTitle)
{
    Statics::Instance().maintenance.Fill(
        Json::Array().Add(Json()
                              .Set("id", 1)
                              .Set("enabled", 1)
                              .Set("msg", "Back soon")
                              .Set("pre_alert_time", 0)
                              .Set("duration", 60)
                              .Set("start", (TimeUtil::GetDateTimeNowTimeZone() - 5min).ToText())));
    OpenTitle();
    RunUntil([] { return HurryThroughTitle(), PopupManager::Instance().topPopup(); });
    FrameLoop::Steps(600);
    EXPECT_EQ(Scenes::ActiveName(), ResourceName::SCENE_TITLE);
    EXPECT_FALSE(Scenes::FindComponent<SessionManager>());

    // It has opened when he has read that.
    Tap("BTN_confirm");
    RunUntilIn(ResourceName::SCENE_INTRO);
    EXPECT_TRUE(Scenes::FindComponent<SessionManager>());
}
