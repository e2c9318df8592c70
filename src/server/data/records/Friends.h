#pragma once
#include "base/DateTime.h"
#include "server/data/records/Account.h"

namespace ServerDatas {
/// A friend of the player's on the messenger platform, and what the two have sent each other. Hearts can be
/// sent, asked for and invitations repeated after the intervals that the server sets.
struct Friend : ServerRecord {
    enum class HeartStatus { Send, Request, Waiting, Deny };

    /// `user_id` is the friend's at the game server: "" until he plays.
    std::string user_id, inv_cv, invite_cnt, player_id;
    Maybe<UserData> userData;
    /// When the player last invited him, sent him a heart and asked him for one: milliseconds since 1970.
    Maybe<std::string> invite_snd_tm, heart_snd_tm, heart_rqt_tm;
    /// One for each heart that was sent or asked for.
    int closeness_pt = 0;
    /// His id on the messenger platform.
    std::string platform_id;

    /// What the player can do with hearts now.
    HeartStatus GetHeartStatus() const;
    /// He wants no messages from the game.
    bool IsBlockMsgUser() const;
    bool IsAvailableHeartSend() const;
    bool IsAvailableHeartRequest() const;
    bool IsAvailableInvite() const;
    /// Negative once the time has come.
    TimeSpan GetTimeSpan_AvailableHeartSend() const;
    TimeSpan GetTimeSpan_AvailableHeartRequest() const;
    TimeSpan GetTimeSpan_AvailableInviteFriend() const;

    void SetSendHeartTime();
    void SetHeartRequestTime();
    void SetInviteTime();
    void SetMsgDisable(bool inIsDisabled);

    int GetClosenessPt() const { return closeness_pt; }
    int GetStageNumber() const;
    std::string GetNickname() const;
    /// The address of his picture; "" for none.
    std::string GetProfileUrl() const;
    /// He hasn't played for long.
    bool IsSleepUser() const;

    void Fields(FieldList& f) override;

private:
    void EncodeToCustomData(Json& outObject) const override;
};

struct FriendStage : ServerRecord {
    std::string user_id, current_stage, current_episode, star1_cnt, star2_cnt, star3_cnt, star4_cnt,
        star5_cnt;

    void Fields(FieldList& f) override
    {
        f("user_id", user_id)("current_stage", current_stage)("current_episode", current_episode);
        f("star1_cnt", star1_cnt)("star2_cnt", star2_cnt)("star3_cnt", star3_cnt)("star4_cnt", star4_cnt);
        f("star5_cnt", star5_cnt);
    }
};

struct FriendScore : ServerRecord {
    std::string user_id, score;

    void Fields(FieldList& f) override { f("user_id", user_id)("score", score); }
};

struct Gamefriend : ServerRecord {
    std::string friend_id;

    void Fields(FieldList& f) override { f("friend_id", friend_id); }
};

struct InviteReward : ServerRecord {
    std::string id, invite_count, item_ids;

    void Fields(FieldList& f) override { f("id", id)("invite_count", invite_count)("item_ids", item_ids); }
};

/// A reward for invitations that the player has received.
struct InviteRewardId : ServerRecord {
    std::string id;

    void Fields(FieldList& f) override { f("id", id); }
};
} // namespace ServerDatas
