#include "base/Lists.h"
#include "engine/files/Package.h"
#include "engine/files/Worker.h"
#include "foundation/GameServices.h"
#include "foundation/ItemIdsData.h"
#include "puzzle/board/StageData.h"
#include "puzzle/board/StageFileHandler.h"
#include "server/data/statics/Statics.h"
#include <filesystem>
#include <gtest/gtest.h>

namespace {
/// The tables that our own server has for everybody, as a game takes them.
class TablesTest : public testing::Test {
protected:
    TablesTest()
    {
        Json all = Json::Object();
        for (const std::string& path : Package::List("tables", ".json"))
            all.At(path.substr(path.find('/') + 1))
                .Set("data", Json::Parse(*Package::Read(path, ".json"), path));
        tables.Parse(all);
        texts = Json::Parse(*Package::Read("Statics/ko", ".json"));
    }
    ~TablesTest() override
    {
        Worker::Finish();
        std::filesystem::remove(Statics::CacheFile());
        Services = {};
    }

    void ExpectText(const std::string& inKey, const std::string& inWho) const
    {
        EXPECT_TRUE(texts.Has(inKey)) << inWho << " has no text \"" << inKey << '"';
    }
    void ExpectItems(const std::string& inItemIds, const std::string& inWho) const
    {
        for (const ItemIdsData& entry : ItemIdsData::ParseItemIDs(inItemIds)) {
            EXPECT_GT(entry.item_count, 0) << inWho;
            EXPECT_TRUE(entry.item_type != EItemType::ITEM || tables.item.Has(entry.item_subId))
                << inWho << " gives the unknown " << inItemIds;
        }
    }

    Statics tables;
    Json texts;
};
} // namespace

TEST_F(TablesTest, EveryStageHasItsLevel)
{
    tables.KeepEnabled("ko");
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
    for (const auto& [id, row] : tables.item) {
        ExpectText(row.name, "item " + std::to_string(id));
        ExpectText(row.desc, "item " + std::to_string(id));
    }
    for (const auto& [id, row] : tables.item_package) {
        const std::string who = "package " + std::to_string(id);
        ExpectText(row.name, who);
        ExpectText(row.desc, who);
        ExpectItems(row.item_ids, who);
    }
    for (const auto& [code, row] : tables.error_msgs)
        ExpectText(row.msg, "error " + std::to_string(code));
    for (const auto& [id, row] : tables.mission) {
        ExpectText(row.name, "mission " + id);
        for (const std::string& before : row.PrevMissionIds())
            EXPECT_TRUE(before == "null" || tables.mission.Has(before))
                << "mission " << id << " after " << before;
        if (!row.item_ids.empty())
            ExpectItems(row.item_ids, "mission " + id);
    }
    for (const auto& [id, row] : tables.character)
        ExpectText(row.name, "character " + id);
    for (const auto& [id, row] : tables.world_structure_skin) {
        ExpectText(row.name, "skin " + id);
        ExpectItems(row.price, "skin " + id);
        EXPECT_TRUE(tables.world_structure.First([&](auto& inStructure) {
            return inStructure.selection_group_id == row.target_group_id;
        })) << "nothing wears the skin "
            << id;
    }
}
