/*
 * Plays the mission list and the popups around it as a player does, with taps and the back button,
 * against a server that the tests control. Open shows a popup and catches its result in answer,
 * which the tests read directly or through Chosen, so choosing a mission yields an id and no
 * scene. Finish, StartTimed and SkipTime change the server's state first, and the popup opened
 * next has to show it.
 */
#include "LongRun.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "events/rewards/PopupDeliveryComplete.h"
#include "events/rewards/PopupSubtitleMissionAllClear.h"
#include "payment/PopupCashShop.h"
#include "server/data/statics/Statics.h"
#include "story/missions/MissionEventManager.h"
#include "ui/MRVBitmapFont.h"
#include "worldmap/PlayedTown.h"
#include "worldmap/counters/TopCounters.h"
#include "worldmap/missions/PopupAllClear.h"
#include "worldmap/missions/PopupClearDistrict.h"
#include "worldmap/missions/PopupNormalMissionList.h"
#include "worldmap/missions/PopupNotEnoughNormalJuice.h"
#include "worldmap/missions/PopupTimeMissionInfo.h"

using List = PopupNormalMissionList;
using TimeInfo = PopupTimeMissionInfo;
using Rewards = PopupSubtitleMissionAllClear;

/// The popups by themselves: what they answer goes to the test, and starts no scene.
class MissionList : public PlayedTown {
protected:
    template <class T> Ref<T> Open(const Hashtable& inParams = {})
    {
        // Otherwise the answer of the popup before could pass for this one's.
        answer.reset();
        popups.Show<T>(
            {}, Callback<const Hashtable&>::Free([this](const Hashtable& inResult) { answer = inResult; }),
            inParams);
        FrameLoop::Steps(30);
        return popups.GetPopup<T>();
    }
    // While the list is held it still plays the ticks for what was done since; a test that wants
    // to watch them doesn't wait.
    void OpenList(bool inWaits = true)
    {
        list = Open<List>({{List::EParam::I_AREA_ID, 1}});
        if (inWaits)
            RunUntil([&] { return !list->IsHeld(); });
    }
    std::string Chosen()
    {
        // An answer without a mission id, as for a player who has no star, gives an empty string.
        RunUntil([&] { return answer.has_value(); });
        return answer.value_or(Hashtable{}).Get<std::string>(List::EParam::S_MISSION_ID);
    }

    /// Ids without "AREA01_". The list has ticked them off already.
    static void Finish(std::string_view inIds)
    {
        for (const std::string& id : Text::Split(inIds, ' ')) {
            // A mission that takes time is started first and only then cleared.
            if (Statics::Instance().mission.Find("AREA01_" + id)->timeMission())
                StartTimed(id);
            Send({Server::etc_incStar(5), Server::mission_clear("AREA01_" + id, true)});
        }
    }
    static void FinishUnseen(const std::string& inId)
    {
        // Naming the mission to the manager after the clear makes the next list play its tick.
        Finish(inId);
        MissionEventManager::Instance().AddPrevCompleteMissionIds("AREA01_" + inId);
    }
    static void StartTimed(const std::string& inId)
    {
        Send({Server::etc_incStar(5), Server::mission_set("AREA01_" + inId, Json().Set("count", "1"))});
    }
    void SkipTime(int inSeconds)
    {
        // The jump happens on the server; the message brings the new time to the game, and the 65
        // frames let the labels follow.
        host.Server().SkipTime(inSeconds);
        Send({Server::message_stat()});
        FrameLoop::Steps(65);
    }

    static Ref<SceneObject> Below(const SceneObject& inRoot, std::string_view inName)
    {
        const auto part = inRoot.FindAnywhere(inName);
        // A part that exists but is switched off counts as missing, so the tests ask for what the
        // player sees.
        return part && part->IsActive() ? part : Ref<SceneObject>{};
    }
    static Ref<SceneObject> Row(const std::string& inId) { return Scenes::FindObject("AREA01_" + inId); }
    static std::string TextOf(std::string_view inName)
    {
        return Scenes::FindObject(inName)->GetComponent<Label>()->GetText();
    }
    template <class Counter> static std::string Counted()
    {
        return Scenes::FindComponents<Counter>()
            .front()
            ->sceneObject()
            .Find("frame/number")
            ->template GetComponent<MRVBitmapFont>()
            ->text();
    }

    /// To look at: build/pictures/NAME-01.png and on, a picture for so many frames.
    template <class F> static void FilmUntil(const std::string& inName, int inFrames, F inIsDone)
    {
        const auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pictures";
        std::filesystem::create_directories(folder);
        int frame = 0;
        RunUntil([&] {
            // With 5 frames a picture, frame 0 gives 01 and frame 5 gives 02, for the counter has
            // by then moved on to 6, and 6 / 5 + 1 is 2. Pictures are taken only in the long run,
            // but the condition is asked in both.
            if (frame++ % inFrames == 0 && Rounds(false, true))
                Screen::SavePicture(folder / Text::Format("{0}-{1:00}.png", inName, frame / inFrames + 1));
            return inIsDone();
        });
    }

    PopupManager& popups = PopupManager::Instance();
    Ref<List> list;
    std::optional<Hashtable> answer;
};

TEST_F(MissionList, AStarFliesIntoTheChosenMissionAndNothingIsSpentYet)
{
    Send({Server::etc_incStar(2)});
    const int stars = model.user_attr->star;
    OpenList();
    Save("missions");
    Tap("BTN_missionStart");
    // The choice is made and the star is on its way: neither the back button nor the close button
    // may answer in its place.
    PressBack();
    Tap("BTN_close");
    EXPECT_FALSE(answer);
    // The counter is already one lower while the model still holds all its stars, as the list only
    // shows the spending.
    EXPECT_EQ(Counted<TopNormalJuiceUI>(), std::to_string(stars - 1));
    EXPECT_EQ(Chosen(), "AREA01_MAILBOX");
    EXPECT_EQ(model.user_attr->star, stars);
}

TEST_F(MissionList, WhoHasNoStarIsToldWhereTheyComeFrom)
{
    ASSERT_EQ(model.user_attr->star, 0);
    OpenList();
    Tap("BTN_missionStart");
    EXPECT_EQ(Chosen(), "");
    FrameLoop::Steps(30);
    EXPECT_TRUE(popups.GetPopup<PopupNotEnoughNormalJuice>());
    Save("missions-no-star");
}

TEST_F(MissionList, WhatWasDoneIsTickedOffOnceAndAGroupKeepsItsRow)
{
    Finish("MAILBOX LETTER");
    OpenList();
    PressBack();
    FinishUnseen("TENT");
    FinishUnseen("WEEDS");
    OpenList(false);
    EXPECT_TRUE(Row("TENT"));
    // WEEDS has no row of its own: it is the first box in the row of WATER, which stays because
    // the second box is still open.
    EXPECT_FALSE(Row("WEEDS"));
    const std::string before = TextOf("TXT_mission_progress");
    // The back button doesn't close a list that is still ticking off, so answer stays empty.
    list->OnAndroidBackbutton();
    const auto koala = Row("TENT")->FindAnywhere("spine_zibzab")->GetComponent<Figure>();
    FilmUntil("strip-tick", 5, [&] { return Below(*Row("TENT"), "IMG_clear"); });
    EXPECT_FALSE(answer);
    EXPECT_GT(koala->Bounds().width, 0) << "who stamps it is seen";
    Save("missions-tick");
    FilmUntil("strip-replay", 8, [&] { return !list->IsHeld(); });
    // The conversion reads just the number at the start of the text. TENT and WEEDS make the two.
    EXPECT_EQ(std::stoi(TextOf("TXT_mission_progress")), std::stoi(before) + 2);
    EXPECT_TRUE(Below(*Below(*Row("WATER"), "box_0"), "CheckInner"));
    EXPECT_FALSE(Below(*Below(*Row("WATER"), "box_1"), "CheckInner"));
    EXPECT_FALSE(Below(*Row("WATER"), "box_2"));
    PressBack();
    OpenList(false);
    // Its tick was shown in the list before, so the finished row is gone.
    EXPECT_FALSE(Row("TENT"));
}

TEST_F(MissionList, WaitingGetsCheaperAndAtLastIsFree)
{
    Finish("MAILBOX LETTER WEEDS WATER FLOWERS");
    StartTimed("CARROTS");
    OpenList();
    Save("missions-time");
    // Looks for the row anew at each call. The button must be visible, or there is no label to
    // read; after the second skip it is gone.
    const auto price = [] {
        return Below(*Below(*Row("CARROTS"), "BTN_clearNowBuyTime"), "label")
            ->GetComponent<Label>()
            ->GetText();
    };
    EXPECT_EQ(price(), "30");
    SkipTime(500);
    EXPECT_EQ(price(), "15");
    SkipTime(500);
    EXPECT_FALSE(Below(*Row("CARROTS"), "BTN_clearNowBuyTime"));
    Tap("AREA01_CARROTS/BTN_complete");
    EXPECT_EQ(Chosen(), "AREA01_CARROTS");
}

TEST_F(MissionList, TheTimersPopupAnswersWithWhatThePlayerWantsAndCan)
{
    Finish("MAILBOX LETTER WEEDS WATER FLOWERS");
    StartTimed("CARROTS");
    // The full price is 30, so 29 is one too few and 30 just enough.
    for (const int cash : {29, 30}) {
        host.Server().Administer(model.user_id(), [=](const PlayerCall& inCall) {
            inCall.player.Write(inCall.player.Read("user_attr").Set("cash", cash), "user_attr");
        });
        // The cash was written into the server's record; this call lets the model learn of it
        // before the popup opens.
        Send({Server::etc_incStar(1)});
        Open<TimeInfo>({{TimeInfo::EParam::S_MISSION_ID, "AREA01_CARROTS"}});
        Save("missions-timer");
        Tap("BTN_buy");
        RunUntil([&] { return answer.has_value(); });
        EXPECT_EQ(answer->Has(TimeInfo::EParam::B_NOT_ENOUGH_BILL), cash == 29);
        EXPECT_EQ(answer->Has(TimeInfo::EParam::S_COMPLETE_MISSION_ID), cash == 30);
        // The popup only answers and takes no cash itself, even when there is enough.
        EXPECT_EQ(model.user_attr->cash, cash);
    }
}

TEST_F(MissionList, TheLastMissionIsAGiftAndThenNothingIsLeft)
{
    std::string last;
    // Clears each open mission of the area but PARTY; last keeps the id of the final one.
    for (const auto& [id, mission] : Statics::Instance().mission)
        if (mission.area == 1 && id != "AREA01_PARTY" && !MissionEventManager::IsCompleteMission(id))
            Finish(last = Text::Replace(id, "AREA01_", ""));
    // Just this one is left to be ticked off, and after that the list offers its gift.
    MissionEventManager::Instance().AddPrevCompleteMissionIds("AREA01_" + last);
    OpenList();
    FilmUntil("strip-gift", 10, [&] { return list->isGetableMissionReward(); });
    Save("missions-gift");
    Tap("BTN_spine_reward");
    const auto rewards = popups.GetPopup<Rewards>();
    FilmUntil("strip-jump", 6, [&] { return Below(rewards->sceneObject(), "TXT_touchInput"); });
    FrameLoop::Steps(40);
    rewards->OnClick();
    FilmUntil("strip-flight", 5, [&] { return !rewards; });
    EXPECT_EQ(Chosen(), "AREA01_PARTY");
    FinishUnseen("PARTY");
    OpenList(false);
    EXPECT_FALSE(Below(list->sceneObject(), "progress") || Below(list->sceneObject(), "title"))
        << "there is nothing to count";
    Save("missions-last-tick");
    RunUntil([&] { return !list->IsHeld(); });
    EXPECT_TRUE(Below(list->sceneObject(), "OBJ_noMission"));
    Save("missions-none");
}

TEST_F(MissionList, CountersCountARewardWhenItLandsAndNeverStayBehind)
{
    const int cash = model.user_attr->cash;
    // The entry 1:0:50 stands for the coins: the counter begins 50 below the account and reaches
    // it when the popup has gone.
    const Hashtable reward = {{Rewards::EParam::S_REWARD_ITEM_IDS, "3:3002:2,1:0:50,3:20001:1"},
                              {Rewards::EParam::B_UPDATE_FROM_SERVER_DATA, true}};
    for (const bool isTapped : {true, false}) {
        Open<Rewards>(reward);
        FrameLoop::Steps(90);
        EXPECT_EQ(Counted<TopCoinUI>(), Text::Format("{0:N0}", cash - 50));
        Save("rewards");
        isTapped ? Tap("TXT_touchInput") : PressBack();
        RunUntil([&] { return popups.hasNoPopup(); });
        FrameLoop::Steps(2);
        EXPECT_EQ(Counted<TopCoinUI>(), Text::Format("{0:N0}", cash));
    }
}

TEST_F(MissionList, InfiniteHeartsCountDownInTheCounterAndLeaveItFull)
{
    const SceneObject& counter = Scenes::FindComponent<TopHeartUI>()->sceneObject();
    host.Server().Administer(model.user_id(), [](const PlayerCall& inCall) { inCall.Give("3:20001:1"); });
    Send({Server::item()});
    EXPECT_TRUE(Below(counter, "infinite") && !Below(counter, "plain"));
    const int minutes = std::stoi(Counted<TopHeartUI>());
    // Two minutes go by; one more or less is allowed for the rounding to whole minutes.
    SkipTime(120);
    EXPECT_NEAR(std::stoi(Counted<TopHeartUI>()), minutes - 2, 1);
    // On top of the 120 seconds already skipped, the whole first count outlasts what is left.
    SkipTime(minutes * 60);
    EXPECT_TRUE(!Below(counter, "infinite") && Below(counter, "plain"));
    EXPECT_EQ(Counted<TopHeartUI>(), "f");
}

TEST_F(MissionList, SmallNoticesCloseAndTheCoinsLeadToTheirShop)
{
    Open<PopupAllClear>();
    Save("all-clear");
    Tap("_btnConfirm");
    EXPECT_TRUE(answer);
    Open<PopupDeliveryComplete>();
    Save("delivery");
    Tap("BTN_confirm");
    EXPECT_TRUE(answer);
    Open<PopupClearDistrict>({{PopupParam::VALUE, "2"}});
    Save("district");
    EXPECT_TRUE(TextOf("_contents").starts_with("[2 "));
    Tap("_contents");
    EXPECT_TRUE(answer);
    SettleIn();
    Tap("TopCoinUI");
    EXPECT_TRUE(popups.GetPopup<PopupCashShop>());
}
