/*
 * Checks what is kept on the device for a player, and how JSON from the server is put into
 * objects. To see what was really saved, the tests change the player or reset the singleton before
 * they read. ResetData also has to follow a direct write to Preferences, or the old skins could
 * still be in memory. The entity tests feed fields with fitting and unfitting values and compare
 * what is left.
 */
#include "base/HeardLog.h"
#include "engine/TestPackage.h"
#include "engine/files/Disk.h"
#include "engine/files/Preferences.h"
#include "server/client/local/BaseEntity.h"
#include "server/client/local/LocalDataConfig.h"
#include "server/client/local/LocalDataManager.h"
#include "server/client/local/UserDataManager.h"
#include <gtest/gtest.h>

TEST(LocalData, EachPlayerHasHisOwn)
{
    LocalDataManager data;
    HeardLog log;
    data.SetUserData("fails", 3, true);
    EXPECT_EQ(log.Lines(), (std::vector<std::string>{"user data map is NULL"}));
    EXPECT_EQ(data.GetLanguage(), "ko");

    data.Init("42");
    data.SetUserData("fails", 3, true);
    data.SetUserData("fails", std::string("text"), false);
    data.Init("43");
    EXPECT_EQ(data.GetUserData<int>("fails"), 0);
    data.Init("42");
    EXPECT_EQ(data.GetUserData<int>("fails"), 3);
    // The number was set with true and is back after the change of player; the text was set with
    // false and is gone. The two kinds don't get in each other's way under one key.
    EXPECT_EQ(data.GetUserData<std::string>("fails"), "");
}

TEST(LocalData, ABuildWithoutSettingsHasEmptyOnes)
{
    EXPECT_TRUE(LocalDataConfig::Instance().LocalDataList.empty());
}

TEST(LocalData, ADamagedFileBeginsAnew)
{
    const std::string file = LocalDataManager::USER_DATA_SET_PATH("44");
    Disk::Write(file, "no map");
    HeardLog log;
    LocalDataManager data;
    data.Init("44");
    EXPECT_EQ(log.Lines().size(), 1u);
    EXPECT_EQ(data.GetUserId(), "44");
    // The log still has its one line afterwards, so a second Init finds nothing more to complain
    // about.
    data.Init("44");
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST(UserData, ChosenSkinsSurvive)
{
    UserDataManager::Instance().SetSkinData("fountain", 1);
    UserDataManager::Instance().SetSkinData("bench", 4);
    UserDataManager::Instance().SetSkinData("fountain", 2);
    UserDataManager::Instance().ResetData();
    const auto& skins = UserDataManager::Instance().UserSkinList();
    ASSERT_EQ(skins.size(), 2u);
    EXPECT_EQ(skins[0].groupId, "fountain");
    EXPECT_EQ(skins[0].skinIdx, 2);

    // An element is one entry, by its last key.
    Preferences::Set("SKIN", R"([{"bench":1,"gate":2},{"gate":3}])");
    UserDataManager::Instance().ResetData();
    UserDataManager::Instance().SetSkinData("gate", 7);
    // Both elements count as gate, so both get the 7, and bench is lost when the list is written
    // back. Parsed texts are compared so that spacing doesn't matter.
    EXPECT_EQ(Json::Parse(Preferences::GetText("SKIN")), Json::Parse(R"([{"gate":7},{"gate":7}])"));

    HeardLog log;
    Preferences::Set("SKIN", "[{");
    UserDataManager::Instance().ResetData();
    EXPECT_TRUE(UserDataManager::Instance().UserSkinList().empty());
    UserDataManager::Instance().ResetData();
    UserDataManager::Instance().UserSkinList();
    EXPECT_EQ(log.Troubles().size(), 1u) << "it is reported once";
}

TEST(UserData, AGroupOfItemsGoesByTheirIds)
{
    OrderedMap<std::string, ServerDatas::Item> items;
    // The ids come as neighbours, 2999 with 3000, 5999 with 6000, 39999 with 40000, so that the
    // edge of a range moved by one between them changes a count.
    for (const int id : {2999, 3000, 5999, 6000, 20000, 39999, 40000})
        items[std::to_string(id)].item_id = id;
    EXPECT_EQ(ItemExtension::GetArray(items, ItemExtension::EGROUP_KEY::PAYMENT_ITEM).size(), 2u);
    EXPECT_EQ(ItemExtension::GetArray(items, ItemExtension::EGROUP_KEY::INFINITY_HEART).size(), 2u);
}

TEST(Entity, EachKindOfFieldIsFilledInItsWay)
{
    struct Inner : GameService::BaseEntity {
        std::vector<int> list = {1};
        void Fields(FieldList& f) override { f("list", list); }
        // Needed for the second round of parsing: without it the list would end as 1, 2, 2 and not
        // as 2 alone.
        void Clear() override { list.clear(); }
    };
    struct Entity : GameService::BaseEntity {
        uint32_t minus = 0, huge = 1;
        GameService::Array<int> numbers, absent;
        GameService::Array<std::string> wrong;
        Inner inner;
        void Fields(FieldList& f) override
        {
            f("minus", minus)("huge", huge)("numbers", numbers)("absent", absent)("wrong", wrong)("inner",
                                                                                                  inner);
        }
    } entity;
    for (int i = 0; i < 2; ++i)
        entity.Parse(Json::Parse(
            R"({"minus":-1,"huge":3000000000,"numbers":[4,5],"wrong":"x","inner":{"list":[2]}})"));
    // -1 wraps round to 4294967295, but 3000000000, which is above the largest int of 2147483647,
    // gives 0 and not the old 1.
    EXPECT_EQ(entity.minus, UINT32_MAX);
    EXPECT_EQ(entity.huge, 0u);
    EXPECT_EQ(*entity.numbers, (std::vector{4, 5}));
    // An array missing from the JSON is made and left empty; one that gets a text is null.
    EXPECT_TRUE(entity.absent && entity.absent->empty());
    EXPECT_FALSE(entity.wrong);
    EXPECT_EQ(entity.inner.list, std::vector{2});
}

TEST(Entity, ListsGrowAndMapsKeepTheirOthers)
{
    // This one is no BaseEntity, so count keeps its 7 though the JSON holds a 1.
    struct Inner {
        int count = 7;
        void Fields(FieldList& f) { f("count", count); }
    };
    struct Entity : GameService::BaseEntity {
        std::string name = "old";
        int64_t big = 0;
        double exact = 1;
        std::vector<int> list = {1, 2};
        OrderedMap<std::string, std::string> map;
        Inner inner;
        void Fields(FieldList& f) override
        {
            f("name", name)("big", big)("exact", exact)("list", list)("map", map)("inner", inner);
        }
    } entity;
    entity.map["a"] = "old";
    entity.map["b"] = "old";
    entity.Parse(Json::Parse(
        R"({"big":"12.7","exact":5,"list":[3],"map":{"b":"new","c":"new"},"inner":{"count":1}})"));
    EXPECT_EQ(entity.name, "old");
    // The text 12.7 is read as a number and cut to 12. The whole number 5 isn't taken for a
    // double, so exact stays 1.
    EXPECT_EQ(entity.big, 12);
    EXPECT_EQ(entity.exact, 1);
    // Entity has no Clear of its own, so the 3 is added behind 1 and 2. The map takes over b and c
    // and keeps its a.
    EXPECT_EQ(entity.list, (std::vector{1, 2, 3}));
    EXPECT_EQ(ToJson(entity.map), Json::Parse(R"({"a":"old","b":"new","c":"new"})"));
    EXPECT_EQ(entity.inner.count, 7);
}
