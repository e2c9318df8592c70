#include "server/client/model/ServerModel.h"
#include "server/client/request/ServerRequestManager.h"
#include "server/data/statics/Statics.h"
#include <benchmark/benchmark.h>

/// The log-in answer of a player at stage 1000 who did everything there is, on a new device.
static std::string LogIn()
{
    Json data;
    data.At("user_info").Set("id", "42").Set("platform_id", "g_7");
    data.At("user_attr").Set("cash", 100).Set("heart", 5).Set("heart_last_changed", "1715043600000");
    data.At("stage_info").Set("current_stage", 1000);
    const auto fill = [&](const char* inSet, int inCount, auto inEntry) {
        for (int i = 0; i < inCount; ++i)
            inEntry(data.At(inSet).At(std::to_string(1000 + i)), i);
    };
    fill("stage_set", 1000, [](Json& outEntry, int i) {
        outEntry.Set("stage_num", i).Set("score", i * 100).Set("star_cnt", 3).Set("play_time", 61);
    });
    fill("mission_stat_set", 1000, [](Json& outEntry, int i) {
        outEntry.Set("id", "mission_" + std::to_string(i)).Set("clear", 1).Set("tm", 1.7e9).Set("count", 0);
    });
    fill("structure_stat_set", 1000, [](Json& outEntry, int i) {
        outEntry.Set("id", i).Set("enable", true).Set("animation", "idle1").Set("tm", 1.7e9);
    });
    fill("friend_set", 300, [](Json& outEntry, int i) {
        outEntry.Set("user_id", i).Set("heart_snd_tm", "1715043600000").At("user_data").Set("msg_blocked", 0);
    });
    fill("message_set", 200, [](Json& outEntry, int i) {
        outEntry.Set("id", i).Set("sender", "43").Set("m_type", 1).Set("item_ids", "5:0:1");
    });
    fill("item_set", 50, [](Json& outEntry, int i) { outEntry.Set("item_id", i).Set("count", 2); });
    const auto table = [&](const char* inTable, int inCount, auto inRow) {
        Json rows = Json::Array();
        for (int i = 0; i < inCount; ++i) {
            Json row;
            inRow(row, i);
            rows.Add(std::move(row));
        }
        data.At("statics").At(inTable).Set("version", 1).Set("data", std::move(rows));
    };
    table("stage", 1000, [](Json& outRow, int i) {
        outRow.Set("number", i).Set("id", "STAGE_" + std::to_string(i)).Set("data", std::string(500, 'Q'));
        outRow.Set("version", "0.0.1").Set("chk", 1).Set("market", "google,onestore");
    });
    table("mission", 500, [](Json& outRow, int i) {
        outRow.Set("id", i).Set("name", "MISSION_" + std::to_string(i)).Set("prev", i - 1).Set("star", 1);
        outRow.Set("script_name", "script").Set("version", "0.0.1").Set("market", "google,onestore");
    });
    return Json().Set("_stm", "1715043600000").Set("data", data).ToText();
}

static void ServerModelMergesLogIn(benchmark::State& inState)
{
    const std::string answer = LogIn();
    ServerRequestManager::Instance().Initialize(Statics::Instance(), ServerModel::Instance());
    ServerModel& model = ServerModel::Instance();
    for (auto _ : inState)
        model.ParseServerResponse(EServerMethod::INIT, answer);
    model.DeleteCacheFile();
    inState.SetBytesProcessed(int64_t(inState.iterations() * answer.size()));
}
BENCHMARK(ServerModelMergesLogIn)->Unit(benchmark::kMillisecond);

// Most of it is the copy that is saved.
static void ServerModelMergesASmallAnswerOfAnOldPlayer(benchmark::State& inState)
{
    ServerModel& model = ServerModel::Instance();
    model.ParseServerResponse(EServerMethod::INIT, LogIn());
    for (auto _ : inState)
        model.ParseServerResponse(EServerMethod::INIT, R"({"data":{"user_attr":{"cash":1}}})");
    model.DeleteCacheFile();
}
BENCHMARK(ServerModelMergesASmallAnswerOfAnOldPlayer)->Unit(benchmark::kMillisecond);
