/*
 * Taps at random through the town while requests fail, and checks that the game ends up with the
 * goods its server holds. The constructor brings the player home at a start chosen by the seed. A
 * round hands out an event, runs five errands with a comparison of goods after each, and ends with
 * a cleared stage and a look at the event's count. GoHome has to come between the random taps and
 * a check, as it deals with whatever the taps left open.
 */
#include "Hand.h"
#include "LongRun.h"
#include "PlayedRoad.h"
#include "events/EventController.h"
#include "server/client/api/Server.h"
#include "standin/server/Mailbox.h"
#include <map>
#include <random>

namespace {
/// Somebody who looks into everything that the town offers. Every eighth of his requests has trouble, and
/// asked whether to try again, he says no half of the time.
class Wanderer : public PlayedRoad, public testing::WithParamInterface<int> {
protected:
    Wanderer()
    {
        traveller.keepsAccount = false;
        host.lateSeconds = 0.1f;
        GoHome();
        // The seed spreads the start: 0 gives 3, 23 gives 26, and 32 is the highest it can give.
        SkipTo(GetParam() % 30 + 3);
        GoHome();
    }

    void LookInto(std::initializer_list<std::string_view> inPlaces)
    {
        // Exactly one of eight expectations is trouble, at a place drawn anew for the next eight,
        // so two can still meet where one group ends and another begins. Its kind is drawn from 1
        // to SPOILED. The 200 groups make 1600 expectations; ForgetTroubles drops what is left
        // before the goods are compared.
        for (int eight = 0; eight < 200; ++eight)
            for (int request = 0, hit = Below(8); request < 8; ++request)
                host.Expect(request == hit ? ETrouble(Below(int(ETrouble::SPOILED)) + 1) : ETrouble::NONE);
        Hand::Tap({inPlaces.begin()[Below(int(inPlaces.size()))]});
        for (int taps = Below(40); taps > 0; --taps) {
            FrameLoop::Steps(Below(60));
            if (Below(2) && Hand::Tap({"BTN_pay", "BTN_spin", "BTN_getReward", "BTN_confirm", "BTN_buy"}))
                continue;
            const auto buttons = Hand::ButtonsInReach();
            // The empty list must be ruled out first, since Below(0) would divide by zero.
            if (buttons.empty() || Below(10) == 0)
                Hand::PressBack();
            else
                Hand::Tap(Hand::PixelOf(*buttons[Below(int(buttons.size()))]));
        }
        GoHome();
        host.ForgetTroubles();
    }
    void GoHome()
    {
        // IsAtHome goes by steps counted before the random taps, so he looks once more, lest an
        // old count pass for being home.
        traveller.Step();
        TravelUntil([&] {
            StartAgainAfterQuit();
            traveller.triesAgain = Below(2) == 0;
            return traveller.IsAtHome();
        });
    }

    /// Half of them hold a heart as well.
    void BringLetter()
    {
        host.Server().Administer(model.user_id(), [&](const PlayerCall& inCall) {
            ServerDatas::Message gift;
            gift.m_type = int(EMessageType::GIFT_SEND);
            // With a heart this gives 3:3001:1,5:0:1 for instance, without one 3:3011:1.
            gift.item_ids = Text::Format("3:{0}:1{1}", Below(2) ? 3001 : 3011, Below(2) ? ",5:0:1" : "");
            Mailbox(inCall).Deliver(gift);
        });
    }
    void BringButterflies()
    {
        host.Server().Administer(model.user_id(), [&](const PlayerCall& inCall) {
            inCall.player.Write(Json().Set("campaign", "butterflies").Set("data", 40), "event_progress_set",
                                "butterflies");
        });
        HearFrom(Server::event_user_event(std::vector<std::string>{"butterflies"}));
    }
    void HearFrom(const ServerCall& inCall)
    {
        bool isAnswered = false;
        // A failed request counts as answered too. The callback writes to a local variable, so
        // this method has to wait for it.
        inCall.Send(Callback<bool>::Free([&](bool) { isAnswered = true; }));
        TravelUntil([&] { return isAnswered; });
    }

    void ExpectTheServersGoods()
    {
        // What it has missed comes behind the first good answer.
        for (int answers = 0; answers < 2; ++answers)
            HearFrom(Server::message_stat());
        const auto list = [](const ServerDatas::UserAttr& inAttr, const auto& inItems) {
            Goods goods = {{"hearts", inAttr.heart}, {"coins", inAttr.cash}, {"stars", inAttr.star}};
            // The goods are compared as whole maps: an item that one side holds with a count of 0
            // and the other lacks makes them differ.
            for (const auto& [id, item] : inItems)
                goods[id] = item.count;
            return goods;
        };
        Goods held;
        host.Server().Administer(model.user_id(), [&](const PlayerCall& inCall) {
            OrderedMap<std::string, ServerDatas::Item> items;
            const Json all = inCall.player.ReadAll("item_set");
            for (const auto& [id, item] : all.Members())
                items[id] = FromJson<ServerDatas::Item>(item);
            held = list(inCall.player.Get<ServerDatas::UserAttr>("user_attr"), items);
        });
        EXPECT_EQ(list(*model.user_attr, model.item_set), held);
    }
    void ExpectTheServersButterfliesAfterAClear()
    {
        const int stage = model.currentStage();
        TravelUntil([&] { return model.currentStage() > stage && traveller.IsAtHome(); });
        HearFrom(Server::message_stat());
        int held = 0;
        host.Server().Administer(model.user_id(), [&](const PlayerCall& inCall) {
            held = inCall.player.Read("event_progress_set", "butterflies")["data"].Int();
        });
        // Each report makes up for one that got lost, but the last has none behind it: without a new start
        // the game knows the events of two weeks.
        if (EventController::Current().IsActivated("butterflies")) {
            EXPECT_EQ(model.event_progress_set.Find("butterflies")->GetDataAsInt(), held);
        }
    }

    // From 0 to inEnd - 1: Below(8) gives 0 to 7. inEnd must be above 0.
    int Below(int inEnd) { return int(_random() % inEnd); }

private:
    using Goods = std::map<std::string, int>;

    std::mt19937 _random{unsigned(GetParam())};
};
INSTANTIATE_TEST_SUITE_P(Seed, Wanderer, testing::Range(0, Rounds(1, 24)), testing::PrintToStringParamName());
} // namespace

TEST_P(Wanderer, OwnsWhatTheServerHoldsOnceARequestIsAnswered)
{
    // Where the stages end, he would look for the next one for ever.
    constexpr int LONG_BEFORE_THE_END = 32;
    for (int round = 0; round < Rounds(2, 12) && model.currentStage() <= LONG_BEFORE_THE_END && !HasFailure();
         ++round) {
        BringButterflies();
        for (int errand = 0; errand < 5; ++errand) {
            SCOPED_TRACE(Text::Format("round {0}, errand {1}", round, errand));
            BringLetter();
            // Up to 19 hours an errand make 95 a round, so by these skips alone two weeks, or 336
            // hours, can pass in the fourth round at the earliest.
            host.Server().SkipTime(Below(20) * 3600);
            LookInto({"TopCoinUI", "TopHeartUI", "BTN_mail", "BTN_missions", "_btnStartStage",
                      "WorldMapBanner_1", "WorldMapBanner_2", "WorldMapBanner_3", "WorldMapBanner_4"});
            ExpectTheServersGoods();
        }
        ExpectTheServersButterfliesAfterAClear();
    }
}
