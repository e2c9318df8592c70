#pragma once
#include "base/DateTime.h"
#include "foundation/lifetimes/BaseController.h"

/// When the player leaves the app, it books with the device what may bring him back: full hearts, a finished
/// mission, friends who miss him. When he is back all of it is called off. It begins with the world map.
class PushNotificationController : public BaseController, public IFocusUpdatable {
public:
    /// Booking one again replaces it.
    enum NOTI_ID {
        NONE,
        LOCAL_NOTI_DEV_TEST,
        LOCAL_NOTI_HEART_FULL,
        LOCAL_NOTI_HEART_INFINITY,
        LOCAL_NOTI_SP_OFFER_END,
        LOCAL_NOTI_LOGIN_24,
        LOCAL_NOTI_LOGIN_48,
        LOCAL_NOTI_WORLDMAP_TIME_MISSION,
    };

    void InitializeController() override {}
    void FinalizeController() override {}
    void OnEnterLobby() override { _activated = true; }
    void OnLeaveLobby() override {}
    void OnEnterFocus(float inElapsedTime) override;
    void OnLeaveFocus() override;

    /// The player hasn't switched them off.
    static bool IsAllowed();
    /// Books nothing when `CheckPolicy` forbids the time; development builds book it all the same.
    static void AddLocalPush(int inId, int inSeconds, const std::string& inTitle,
                             const std::string& inContent);
    /// Seconds from now, moved to the end of the server's quiet hours if they fall into them.
    static int CheckTime(int inTime, NOTI_ID inNotiID, DateTime inUtcNow = DateTime::UtcNow());
    /// False for a time in the coming night of the device, when the messenger allows none.
    static bool CheckPolicy(int inLeftSeconds, DateTime inLocalNow = DateTime::Now());

private:
    bool _activated = false;
};
