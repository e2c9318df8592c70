#include "engine/SceneObject.h"
#include "engine/draw/Sprite.h"
#include "engine/files/Package.h"
#include "engine/motion/FigureData.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ItemIdsData.h"
#include "foundation/helpers/MRVCommon.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/StageFileHandler.h"
#include "server/data/statics/Statics.h"
#include "standin/server/ServerTables.h"
#include <gtest/gtest.h>

namespace {
/// The tables that our own server has for everybody, as a game takes them.
class TablesTest : public testing::Test {
protected:
    TablesTest()
    {
        tables.Parse(ServerTables("{server}").ChangedSince(Json::Object(), "Korean"));
        texts = Json::Parse(*Package::Read("Statics/ko", ".json"));
    }
    ~TablesTest() override { Services = {}; }

    void ExpectText(const std::string& inKey, const std::string& inWho) const
    {
        EXPECT_TRUE(texts.Has(inKey)) << inWho << " has no text \"" << inKey << '"';
    }
    void ExpectItems(const std::string& inItemIds, const std::string& inWho) const
    {
        for (const ItemIdsData& entry : ItemIdsData::ParseItemIDs(inItemIds)) {
            EXPECT_TRUE(entry.item_count > 0 && entry.name() != "")
                << inWho << " gives the unknown " << inItemIds;
        }
    }
    /// In any table: else players would read a key, get nothing, or see no picture.
    void ExpectWhatItNames(const std::string& inColumn, const std::string& inText,
                           const std::string& inWho) const
    {
        constexpr std::string_view SERVER = "{server}/";
        static const std::set<std::string_view> OF_TEXTS = {"btn", "btn_sub",  "content", "contents", "desc",
                                                            "msg", "msg_name", "name",    "title"};
        EXPECT_TRUE(!inText.ends_with(".png") || inText.starts_with(SERVER)) << inWho << ": " << inText;
        if (inText.starts_with(SERVER)) {
            const std::string file = "served/" + inText.substr(SERVER.size());
            const size_t dot = file.rfind('.');
            EXPECT_NE(Package::PlaceOf(file.substr(0, dot), file.substr(dot)), "") << inWho << ": " << file;
        }
        for (const std::string& store : Text::Split(inText, ','))
            EXPECT_TRUE(inColumn != "market" || ServerStatics::HasWord("all,google,onestore", store))
                << inWho << " is for the unknown store " << store;
        // Nobody reads the names of structures.
        if (OF_TEXTS.contains(inColumn) && !inWho.starts_with("tables/world_structure ") && inText != "NONE")
            ExpectText(inText, inWho);
        if (inColumn == "item_ids" && inText != "NONE" && inText != "event_gifts")
            ExpectItems(inText, inWho);
    }

    /// SCENE_1_BRUMBLE is the first line of a scene, and Brumble says it.
    void ExpectTalk(const std::string& inScene) const
    {
        int lines = 0;
        for (const auto& [key, text] : texts.Members()) {
            const std::string next = Text::Format("{0}_{1}_", inScene, lines + 1);
            if (!key.starts_with(next))
                continue;
            ++lines;
            EXPECT_TRUE(tables.character.Has("CHAR_" + key.substr(next.size()))) << key;
        }
        EXPECT_GT(lines, 0) << "nobody speaks in " << inScene;
    }
    /// As the server hands it out.
    Bundle& BundleOf(const std::string& inId, const std::string& inWho)
    {
        Asset<Bundle>& bundle = _bundles[inId];
        const auto* row = tables.assetbundle_url.First([&](auto& inRow) { return inRow.id == inId; });
        if (!bundle && row) {
            const std::string file = Text::Format("served/assetbundles/{0}/{1}", MRVCommon::osKey, row->path);
            const size_t dot = file.rfind('.');
            bundle = Bundle::OfBytes(Package::Read(file.substr(0, dot), file.substr(dot)).value_or(""), file);
        }
        if (!bundle)
            throw std::runtime_error(Text::Format("{0} needs the bundle \"{1}\"", inWho, inId));
        return *bundle;
    }

    Statics tables;
    Json texts;

private:
    std::map<std::string, Asset<Bundle>> _bundles;
};
} // namespace

TEST_F(TablesTest, EveryStageHasItsLevel)
{
    tables.KeepEnabled("ko");
    tables.stage.Keep([](auto& inRow) { return inRow.id != "FX_TEST"; });
    EXPECT_GE(tables.stage.size(), 20u);
    for (int number = 1; number <= int(tables.stage.size()); ++number) {
        const ServerStatics::Stage* stage = tables.stage.Find(number);
        ASSERT_TRUE(stage) << number;
        EXPECT_EQ(stage->id, "STAGE_" + std::to_string(number));
        const auto level = StageFileHandler::ReadFileByData(stage->data, true);
        ASSERT_TRUE(level) << number;
        EXPECT_EQ(level->StageName, std::to_string(number));
        Services.LocaleText = [&](std::string_view inKey) {
            ExpectText(std::string(inKey), stage->id);
            return std::nullopt;
        };
        level->MissionData->GetDescription();
    }
}

TEST_F(TablesTest, WhatIsNamedIsThere)
{
    for (const std::string& path : Package::List("tables", ".json")) {
        const Json table = Json::Parse(*Package::Read(path, ".json"), path);
        std::set<std::string> ids;
        for (const Json& row : table.Items()) {
            // The last row of an id takes the place of those before.
            const std::string& id = row[row.Has("id") ? "id" : row.Has("key") ? "key" : "code"].Text();
            EXPECT_TRUE(ids.insert(id).second) << path << " has several rows " << id;
            const std::string& product = row["market_item_id"].Text();
            EXPECT_TRUE(product.empty() || ids.insert(row["market"].Text() + product).second)
                << path << " sells " << product << " several times";
            for (const auto& [column, value] : row.Members())
                ExpectWhatItNames(column, value.Text(), path + " " + row["id"].Text());
        }
    }
    for (const auto& [id, row] : tables.fail_item_offer)
        EXPECT_TRUE(tables.item_package.Has(row.item_package_id)) << "offer " << id;
    for (const auto& [id, row] : tables.character) {
        EXPECT_TRUE(BundleOf(row.resource_id, id).Get<SceneObject>(row.skeleton_data_name)) << id;
        Bundle& faces = BundleOf("dialog_pictures", id);
        EXPECT_TRUE(faces.Get<SceneObject>(row.dialog_skeleton_data_name) &&
                    faces.Get<FigureData>(row.dialog_skeleton_data_name))
            << id << " has no face in a talk";
    }
    for (const auto& [id, row] : tables.world_structure)
        EXPECT_NE(row.type(), ServerStatics::WorldStructure::EType::None) << id;
    for (const auto& [id, row] : tables.world_structure_skin) {
        ExpectItems(row.price, id);
        EXPECT_TRUE(BundleOf(row.icon_assetbundle_id, id).Get<Sprite>(row.icon)) << id;
        EXPECT_TRUE(tables.world_structure.First([&](auto& inStructure) {
            return inStructure.selection_group_id == row.target_group_id;
        })) << "nothing wears the skin "
            << id;
    }
}

// "50 % off" and "4× the value" compare with what the same money buys in the shop at other times.
TEST_F(TablesTest, AnOfferIsWorthWhatItPromises)
{
    const auto inCoins = [&](const Json& inPackage) {
        int coins = 0;
        const auto* package = tables.item_package.Find(int(inPackage.Int()));
        for (const std::string& thing : Text::Split(package ? package->item_ids : "", ',')) {
            const auto* sold = tables.item_package.First(
                [&](auto& inRow) { return inRow.item_ids == thing && inRow.cash > 0; });
            coins += sold ? sold->cash : ItemIdsData(thing).item_count;
        }
        return coins;
    };
    const int days = Text::ToInt(tables.systems.Find("cash_tree_offer_days")->value).value_or(0);
    const Json payments = Json::Parse(*Package::Read("tables/payment", ".json"));
    for (const Json& row : payments.Items()) {
        const double won = row["won"].Double(), oldPrice = row["original_price"].Double();
        const auto* plain =
            tables.payment.First([&](auto& inRow) { return inRow.won == won && inRow.event_id == 0; });
        const double bonus = row["bonus_percent"].Double(), discount = row["dc_price_percent"].Double();
        const double times = oldPrice > 0 ? oldPrice / won : 1 + bonus / 100;
        EXPECT_GE(row["count"].Int() + row["count_bonus"].Int() + inCoins(row["item_package_id"]) +
                      (days - 1) * inCoins(row["daily_item_pkg_id"]),
                  times * plain->count)
            << row.ToText();
        EXPECT_TRUE(oldPrice == 0 || 100 - 100 / times == std::max(bonus, discount)) << row.ToText();
    }
}

// Of the wheels, the offers and the butterfly weeks that run, the game shows the one that stands first.
TEST_F(TablesTest, EveryLiveEventHasItsTurn)
{
    std::vector<Json> rows;
    std::map<std::string, int> prizes;
    for (const char* table : {"events", "permanent_event", "roulette_reward"}) {
        // What comes every week always runs.
        const std::string text = *Package::Read(Text::Format("tables/{0}", table), ".json");
        const Json all =
            Json::Parse(Text::Replace(Text::Replace(text, "{monday}", "0"), "{sunday}", "9"), table);
        for (const Json& row : all.Items())
            if (row.Has("rate"))
                ++prizes[row["event_id"].Text()];
            else if (row["enabled"].Int() && (row.Has("week_days") || row["condition_type"].Int() == 703))
                rows.push_back(row);
    }
    // Dates and hours sort like texts.
    const auto hides = [](const Json& inFirst, const Json& inSecond) {
        for (const char* same : {"event_id", "condition_type", "market"})
            if (inFirst[same] != inSecond[same])
                return false;
        for (const auto& [from, to] : {std::pair{"start", "ui_out"}, {"start_date", "end_date"}})
            if (inSecond[from].Text() < inFirst[from].Text() || inFirst[to].Text() < inSecond[to].Text())
                return false;
        return std::ranges::all_of(Text::Split(inSecond["week_days"].Text(), ','), [&](auto& inDay) {
            return inFirst["week_days"].Text().find(inDay) != std::string::npos;
        });
    };
    for (auto row = rows.begin(); row != rows.end(); ++row) {
        for (auto before = rows.begin(); before != row; ++before)
            EXPECT_FALSE(hides(*before, *row)) << before->ToText() << "\nalways hides " << row->ToText();
        const bool isWheel = (*row)["event_id"].Int() == 1;
        EXPECT_TRUE(!isWheel || prizes[(*row)["subevent_id"].Text()] == 8)
            << "a wheel needs eight prizes: " << row->ToText();
    }
}

// Else players would see an empty event or none, or be offered again what they have bought.
TEST_F(TablesTest, ALiveEventRunsAndHasAllThatItShows)
{
    using enum ServerStatics::EEventCondition;
    DateTime now;
    Services.ServerNow = [&] { return MRVCommon::ConvertToUTCTime(now).UnixMilliseconds(); };
    for (const auto& [id, event] : tables.events) {
        const auto condition = ServerStatics::EEventCondition(event.condition_type);
        now = DateTime::Parse(event.start).value_or(DateTime());
        EXPECT_TRUE(IsValid(condition) && !event.isExpired()) << "events " << id << " never runs";
        std::set<int> places;
        for (const auto* gift :
             tables.event_gifts.All([&](auto& inGift) { return inGift.campaign == event.campaign; }))
            places.insert(gift->ui_order);
        places.erase(0);
        EXPECT_TRUE(condition != COLLECT_WAFFLES ||
                    (event.GetConditionValueAsInt() > 0 && places.size() == 7))
            << "events " << id << " needs a price, and prizes with the ui_order 1 to 7";
        for (const ItemIdsData& gift : ItemIdsData::ParseItemIDs(event.item_ids))
            EXPECT_TRUE(condition != CLEAR_N_STAGE || InGameItemManager::GetItemUnlockStage(
                                                          gift.item_subId) <= event.GetConditionValueAsInt())
                << "events " << id << " gives what is still locked";
    }
    for (const auto& [id, event] : tables.permanent_event) {
        bool isRunning = false;
        for (int day = 0; day < 7; ++day) {
            now = event.start_date() + day * 24h;
            isRunning |= event.IsEnabled(std::max(now, event.start()));
        }
        EXPECT_TRUE(isRunning && event.event_id <= ServerStatics::PermanentEvent::CASH_TREE)
            << "permanent_event " << id << " never runs";
        EXPECT_EQ(event.week_days.find_first_not_of("0123456,"), std::string::npos)
            << "permanent_event " << id << " needs days like \"0,6\", Sundays and Saturdays";
        EXPECT_TRUE(event.event_id != ServerStatics::PermanentEvent::SPECIAL_OFFER ||
                    tables.special_offer_mrv.First(
                        [&](auto& inOffer) { return inOffer.permanent_sub_id == event.subevent_id; }))
            << "permanent_event " << id << " has no offer";
    }
    std::set<int> marks = {0};
    for (const auto& [id, offer] : tables.special_offer_mrv) {
        EXPECT_TRUE(marks.insert(offer.end_at).second)
            << "special_offer_mrv " << id << " needs an end_at of its own";
        const auto* payment = tables.payment.Find(offer.payment_id);
        EXPECT_TRUE(payment && payment->market != "") << "special_offer_mrv " << id << " sells nothing";
    }
    for (const auto& [id, prize] : tables.roulette_reward)
        EXPECT_TRUE(Sprite::Load("Textures/CommonReward/" + prize.icon)) << "roulette_reward " << id;
}

TEST_F(TablesTest, NoColumnIsMisspelt)
{
    const auto expect = [](const char* inTable, const auto& inRows) {
        // Only the server reads the last.
        const Json known = inRows.begin()->second.EncodeAsJson().Set("daily_item_pkg_id", "");
        const Json rows = Json::Parse(*Package::Read(Text::Format("tables/{0}", inTable), ".json"));
        for (const Json& row : rows.Items())
            for (const auto& [column, value] : row.Members())
                EXPECT_TRUE(known.Has(column)) << inTable << " has no column " << column;
    };
    expect("character", tables.character);
    expect("event_gifts", tables.event_gifts);
    expect("events", tables.events);
    expect("item_package", tables.item_package);
    expect("mission", tables.mission);
    expect("payment", tables.payment);
    expect("permanent_event", tables.permanent_event);
    expect("roulette_reward", tables.roulette_reward);
    expect("special_offer_mrv", tables.special_offer_mrv);
    expect("stage", tables.stage);
    expect("world_structure", tables.world_structure);
    expect("world_structure_skin", tables.world_structure_skin);
}

TEST_F(TablesTest, TheStoryCanBePlayedToItsEnd)
{
    std::vector<std::string> told;
    std::map<int, int> stars;
    for (const auto& [id, row] : tables.mission) {
        // A player's world is rebuilt in the order of the table.
        EXPECT_TRUE(row.CheckCompletedPrevMission(told)) << id << " stands before " << row.prev;
        told.push_back(id);
        stars[row.area] += row.star;
        ExpectText(row.name, id);
        ExpectText(row.sub_type, id);
        EXPECT_TRUE(BundleOf("mission_icons", id).Get<Sprite>(row.icon)) << id;
        if (!row.item_ids.empty())
            ExpectItems(row.item_ids, id);
        if (row.timeMission()) {
            ExpectItems(row.time_complete_price, id);
            EXPECT_TRUE(tables.world_structure.Has(row.time_target_world_structure_id)) << id;
        }
        EXPECT_EQ(row.ScriptNames().size(), row.timeMission() ? 2u : 1u) << id;
        for (const std::string& scene : row.ScriptNames())
            ExpectTalk(scene);
    }
    // The last area may have more: the story is played to its end with the stars of all stages.
    stars.erase(std::prev(stars.end()));
    for (const auto& [area, cost] : stars)
        EXPECT_EQ(cost, 20) << "area " << area << " has 20 stages, and each brings a star";
    for (const std::string& last : Text::Split(tables.systems.Find("episode_last_mission_ids")->value, ','))
        EXPECT_TRUE(tables.mission.Has(last)) << last;
}
