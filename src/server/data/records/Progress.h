#pragma once
#include "base/DateTime.h"
#include "server/data/records/ServerRecord.h"

/// How far the player has come.
namespace ServerDatas {
struct StageInfo : ServerRecord {
    /// The stage that is played next, and its episode.
    int current_stage = 0, current_episode = 0;
    std::string star1_cnt, star2_cnt, star3_cnt, star4_cnt, star5_cnt;

    void Fields(FieldList& f) override
    {
        f("current_stage", current_stage)("current_episode", current_episode)("star1_cnt", star1_cnt);
        f("star2_cnt", star2_cnt)("star3_cnt", star3_cnt)("star4_cnt", star4_cnt)("star5_cnt", star5_cnt);
    }
};

struct Stage : ServerRecord {
    std::string score, play_time, star_cnt, cl_rwd_normal, cl_rwd_hard, cl_rwd_very_hard,
        bonus_stage_reward_level, stage_num;

    void Fields(FieldList& f) override
    {
        f("score", score)("play_time", play_time)("star_cnt", star_cnt)("cl_rwd_normal", cl_rwd_normal);
        f("cl_rwd_hard", cl_rwd_hard)("cl_rwd_very_hard", cl_rwd_very_hard);
        f("bonus_stage_reward_level", bonus_stage_reward_level)("stage_num", stage_num);
    }
};

struct StageClearAllReward : ServerRecord {
    std::string stage_id;

    void Fields(FieldList& f) override { f("stage_id", stage_id); }
};

/// A date in the server's local time that travels as seconds since 1970, UTC. 1970 itself stands for none.
struct LocalSeconds : DateTime {
    LocalSeconds() : DateTime(1970, 1, 1) {}
};

/// The state of one story mission.
struct MissionStat : ServerRecord {
    std::string id, count;
    double tm = 0;
    int clear = 0;
    /// When a timed mission is done.
    LocalSeconds complete_tm;

    bool isClear() const { return clear != 0; }
    bool playingTimeMission() const { return complete_tm != LocalSeconds() && !isClear(); }

    void Fields(FieldList& f) override;
};
} // namespace ServerDatas

template <> struct TextForm<ServerDatas::LocalSeconds> {
    static bool Read(std::string_view inText, ServerDatas::LocalSeconds& outValue);
    static std::string Write(const ServerDatas::LocalSeconds& inValue);
};
