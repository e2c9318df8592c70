#include "LongRun.h"
#include "PlayedRoad.h"
#include "app/scenes/AppManager.h"
#include "base/Random.h"
#include "events/popups/PopupHotTimeRoulette.h"
#include "server/client/api/Server.h"
#include "worldmap/characters/CharacterManager.h"
#include "worldmap/characters/CharacterObject.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/town/WorldMapManager.h"

namespace {
using ETrouble = GameServerHost::ETrouble;

// He comes back where there is no network, and finds one a little later.
void LeaveTheAppForAWhile(GameServerHost& ioHost)
{
    FrameLoop::SetFocus(false);
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    FrameLoop::SetFocus(true);
    ioHost.Expect(ETrouble::LOST);
    Server::init_session().Send();
    Services.RefreshProducts();
}

/// What may befall a request, and what the player says when he is asked whether to try again.
constexpr struct {
    const char* name;
    ETrouble trouble;
    bool isTriedAgain = true;
} TROUBLES[] = {
    {"Lost", ETrouble::LOST},         {"LostNo", ETrouble::LOST, false},
    {"Declined", ETrouble::DECLINED}, {"DeclinedNo", ETrouble::DECLINED, false},
    {"Done", ETrouble::BROKEN_OFF},   {"DoneNo", ETrouble::BROKEN_OFF, false},
    {"Spoiled", ETrouble::SPOILED},   {"SpoiledNo", ETrouble::SPOILED, false},
    {"Late", ETrouble::LATE},
};
/// What may happen in a frame.
constexpr struct {
    const char* name;
    void (*deed)(GameServerHost& ioHost);
} DEEDS[] = {
    {"ToTitle", [](GameServerHost&) { AppManager::GoToTitle(false); }},
    {"Away", LeaveTheAppForAWhile},
    // The hour passes at which the game begins anew.
    {"NewDay", [](GameServerHost&) { SetTimeZone("East-13"); }},
    {"Back",
     [](GameServerHost&) {
         Input::PressKey(EKey::BACK);
         Input::ReleaseKey(EKey::BACK);
     }},
};

/// The road to the goal, undisturbed, has a few more requests and frames.
constexpr int GOAL = 8, REQUESTS = 68, FRAMES = 31000;
/// Between two that are tried: a third of a second.
constexpr int FRAMES_APART = 67;
constexpr int REQUEST_POINTS = REQUESTS * int(std::size(TROUBLES));
constexpr int POINTS = REQUEST_POINTS + FRAMES / FRAMES_APART * int(std::size(DEEDS));

/// Does it in its frame, whatever else is going on in that.
struct Interrupter : Component {
    void OnLateUpdate() override
    {
        // Coins that fall while he is led away count as well.
        traveller->BookTheStage();
        if (--framesLeft == 0)
            deed();
    }
    Traveller* traveller = nullptr;
    int framesLeft = 0;
    std::function<void()> deed;
};

/// The first stages, missions and shops of a new player, with one single trouble. Each point of the road is a
/// test of its own.
class InterruptedRoad : public PlayedRoad, public testing::WithParamInterface<int> {
protected:
    InterruptedRoad()
    {
        Random::Seed(1);
        host.lateSeconds = 0.1f;
        SetTimeZone("West+13");
        if (GetParam() < REQUEST_POINTS)
            BefallRequest(GetParam() / int(std::size(TROUBLES)), GetParam() % int(std::size(TROUBLES)));
        else
            DoInFrame((GetParam() - REQUEST_POINTS) / int(std::size(DEEDS)) * FRAMES_APART + 1,
                      (GetParam() - REQUEST_POINTS) % int(std::size(DEEDS)));
    }
    ~InterruptedRoad() override
    {
        if (_interrupter)
            _interrupter->sceneObject().DestroyNow();
    }

    bool HasHappened()
    {
        return host.ForgetTroubles() == 0 && (!_interrupter || _interrupter->framesLeft <= 0);
    }

    /// With nothing left to read, everything that he needs is there.
    void ExpectALivelyTown()
    {
        const WorldMapManager& town = *WorldMapManager::Instance;
        EXPECT_TRUE(town.worldMapUI().isTopUIShowing() && town.worldMapUI().isBottomUIShowing());
        for (const auto& [id, who] : town.CharacterManager()->CharacterObjectList())
            if (who->IsEnable()) {
                EXPECT_GT(who->CurrentAlpha(), 0) << id;
            }
        bool isAnswered = false;
        Server::message_stat().Send(Callback<bool>::Free([&](bool) { isAnswered = true; }));
        TravelUntil([&] { return isAnswered; });
    }

    /// A player who was led away while his stage loaded has paid a heart for it. One who had the wheel in
    /// front of him may have got its prize.
    void BookWhatWasntSeen()
    {
        Diary& diary = traveller.diary;
        if (std::exchange(_isLedAway, false)) {
            diary.hearts =
                std::clamp(HeartSimulator::Instance().HeartCount(), diary.hearts - 1, diary.hearts);
            // One more coin may fall in the frame that covers the stage.
            diary.BookMissionsAndEvents();
            diary.cash = std::clamp(model.user_attr->cash, diary.cash, diary.cash + 1);
        }
        if (std::exchange(_hadWheel, false) && diary.Note("spun")) {
            diary.items.clear();
            diary.Begin();
        }
    }

private:
    void BefallRequest(int inRequest, int inTrouble)
    {
        for (int request = 0; request < inRequest; ++request)
            host.Expect(ETrouble::NONE);
        host.Expect(TROUBLES[inTrouble].trouble);
        traveller.triesAgain = TROUBLES[inTrouble].isTriedAgain;
    }
    void DoInFrame(int inFrame, int inDeed)
    {
        SceneObject& object = SceneObject::Create("Interrupter");
        object.KeepAcrossScenes();
        _interrupter = object.AddComponent<Interrupter>();
        _interrupter->traveller = &traveller;
        _interrupter->framesLeft = inFrame;
        _interrupter->deed = [=, this] {
            _isLedAway = true;
            _hadWheel = bool(PopupManager::Instance().GetPopup<PopupHotTimeRoulette>());
            DEEDS[inDeed].deed(host);
        };
    }

    bool _isLedAway = false, _hadWheel = false;
    Ref<Interrupter> _interrupter;
};
std::string NameOfPoint(const testing::TestParamInfo<int>& inInfo)
{
    const int point = inInfo.param - REQUEST_POINTS;
    return point < 0 ? Text::Format("{0}{1}", TROUBLES[inInfo.param % std::size(TROUBLES)].name,
                                    inInfo.param / std::size(TROUBLES))
                     : Text::Format("{0}{1}", DEEDS[point % std::size(DEEDS)].name, point / std::size(DEEDS));
}
INSTANTIATE_TEST_SUITE_P(Point, InterruptedRoad, testing::Range(0, POINTS, Rounds(POINTS / 14, 1)),
                         NameOfPoint);
} // namespace

TEST_P(InterruptedRoad, LeadsOnAndNothingIsLost)
{
    bool wasHome = false;
    TravelUntil([&] {
        StartAgainAfterQuit();
        const bool isHome = traveller.IsAtHome();
        if (isHome && !std::exchange(wasHome, isHome)) {
            BookWhatWasntSeen();
            ExpectALivelyTown();
        }
        wasHome = isHome;
        return HasFailure() || (traveller.diary.stage >= GOAL && isHome);
    });
    // What the game counts is what the server has.
    AppManager::GoToTitle(false);
    TravelUntil([&] { return traveller.IsAtHome(); });
    EXPECT_TRUE(HasHappened());
    // What was refused on the way has come now.
    traveller.diary.BookMissionsAndEvents();
    EXPECT_EQ(traveller.diary.Differences(), std::vector<std::string>());
}
