#include "engine/TestFrames.h"
#include "engine/files/Disk.h"
#include "engine/files/Preferences.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/TimeUtil.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "foundation/lifetimes/ObserverManager.h"
#include "server/client/model/ServerModel.h"
#include "server/client/session/MaintenanceController.h"
#include "server/client/session/SessionManager.h"
#include "server/client/session/SessionObserver.h"
#include "server/data/statics/Statics.h"

namespace {
class SessionTest : public TestFrames {
protected:
    SessionTest()
    {
        ServerModel::Instance();
        Statics::Instance();
        Services.ShowMessage = [this](auto& inText, auto) { shown.push_back(inText); };
    }
    ~SessionTest() override { Services = {}; }

    std::vector<std::string> shown;
};
} // namespace

TEST_F(SessionTest, AMaintenanceIsToldWithItsTimes)
{
    const DateTime now = MRVCommon::ConvertToUTCTime(TimeUtil::GetDate("2024-05-07 03:00:00"));
    Services.ServerNow = [now] { return now.UnixMilliseconds(); };
    Services.LocaleText = [](auto) { return "Closed from {0} to {1}"; };
    MaintenanceController controller;
    EXPECT_FALSE(controller.CheckMaintenance());

    constexpr const char* WINDOW =
        R"([{"id":1,"enabled":1,"start":"2024-05-07 02:00:00","duration":"90.5","pre_alert_time":0}])";
    // What a row for all players lacks is 0.
    Statics::Instance().maintenance.Fill(
        Json::Parse(R"([{"id":1,"enabled":1,"start":"2024-05-07 02:00:00","duration":90}])"));
    EXPECT_TRUE(controller.CheckMaintenance());
    EXPECT_EQ(shown, (std::vector<std::string>{"Closed from 2024-05-07 02:00:00 to 05-07 03:30:00"}));
    EXPECT_FALSE(controller.CheckMaintenance());

    FromJson(Json::Parse(WINDOW), ServerModel::Instance().maintenance_list);
    EXPECT_TRUE(controller.CheckMaintenance());
    EXPECT_TRUE(controller.CheckMaintenance());
    EXPECT_EQ(shown.back(), "Closed from 2024-05-07 02:00:00 to 05-07 03:30:30");
    ServerModel::Instance().Clear();
}

TEST_F(SessionTest, AFirstStartIsNoLongAbsence)
{
    Services.SystemValue = [](std::string_view inKey) -> std::optional<std::string> {
        return inKey == "client_reboot_time" ? DateTime::Now().ToText("23:59:59") : "0";
    };
    SessionManager& session = *MrvSingletonManager::Get<SessionManager>();
    FrameLoop::SetFocus(true);
    EXPECT_FALSE(session.CheckReboot());
    MrvSingletonManager::Remove<SessionManager>();
}

TEST_F(SessionTest, OnlyPlayedSecondsCount)
{
    const auto& counted = [] { return Preferences::GetInt("SessionObserver.SessionTime"); };
    auto& observer = object.AddComponent<SessionObserver>();
    observer.CheckSessionTime(1.5);
    observer.CheckSessionTime(60);
    // The player sets his clock back.
    observer.CheckSessionTime(-3600);
    observer.CheckSessionTime(1.5);
    EXPECT_EQ(counted(), 3);
    // A phone may end a game that pauses. What was reported must not be reported again, even after a kill.
    const auto saved = [] {
        return Json::Parse(Disk::Read(Disk::DataFolder() + "/preferences.json")
                               .value_or("{}"))["SessionObserver.SessionTime"]
            .Int();
    };
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    EXPECT_EQ(saved(), 3);
    observer.CheckSessionTime(181);
    EXPECT_EQ(counted(), 0);
    EXPECT_EQ(saved(), 0);
}
