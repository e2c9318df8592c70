#pragma once
#include "base/Event.h"
#include "foundation/DelayedCall.h"
#include "server/client/request/IServerData.h"
#include "server/data/records/Friends.h"
#include "server/data/records/Items.h"
#include "server/data/records/LiveEvents.h"
#include "server/data/records/Mailbox.h"
#include "server/data/records/Payments.h"
#include "server/data/records/Progress.h"
#include "server/data/records/Service.h"
#include "server/data/records/World.h"

/// The player's state as the game server last told it. Every answer is merged into it, member by member; then
/// who listens to a member hears of it, and the model saves itself.
///
///     ServerModel& model = ServerModel::Instance();
///     model.AddEventListener({this, &TopHeartCounter::OnChanged},
///     ServerModel::EEventListenerKey::user_attr); _stars->SetText(std::to_string(model.user_attr->star));
///
/// An answer replaces records, so keep values or ids of them, not pointers.
class ServerModel : public IServerData {
public:
    static ServerModel& Instance();

    /// The members of an answer that can be listened to.
    enum class EEventListenerKey {
        friend_set,
        item_set,
        message_stat,
        stage_info,
        structure_stat_set,
        user_attr,
        user_flag_set,
    };
    using Listener = Callback<EEventListenerKey>;

    /// An answer that reports an error is merged like any other.
    bool ParseServerResponse(EServerMethod inApi, const std::string& inText) override;

    /// Who listens twice is called twice, until he is removed twice.
    void AddEventListener(const Listener& inListener, EEventListenerKey inKey);
    void RemoveEventListener(const Listener& inListener, EEventListenerKey inKey);
    void RemoveEventListener(const Listener& inListener);
    void RemoveAllListeners();
    void Dispatch(EEventListenerKey inKey);

    ServerModel();
    /// Forgets the player, but neither the server's time nor who listens.
    void Clear();
    /// Makes the model hear of its own changes again, after `RemoveAllListeners`.
    void Init();

    // ---- What is asked most

    std::string user_id() const override { return user_info->id; }
    int currentStage() const { return stage_info->current_stage; }
    static constexpr int NOERROR = -1;
    int latestErrorCode() const;
    std::string latestErrorMessage() const { return error ? error->msg : ""; }
    /// The server understood the last request and said no: sending it again changes nothing.
    bool wasRefused() const;

    /// The time on the server's clock, which the game trusts: in UTC, and in its own zone.
    DateTime serverTime() const;
    DateTime localServerTime() const;

    /// nullptr when none is announced.
    const ServerDatas::Maintenance* GetMaintenance() const;
    const ServerDatas::UserEventGift* GetUserEventGift(std::string_view inGiftCode) const;
    /// Whether the player with that id, or else the own one, shows his picture.
    bool IsAllowedProfileOpen(const std::string& inUserId = "") const;
    std::vector<ServerDatas::Message> GetMessagesByType(EMessageType inType) const;
    std::vector<ServerDatas::Message> GetMessagesByCampaign(std::string_view inCampaign) const;

    // ---- On the device: a copy of the model for each player

    std::string FilePath() const;
    /// Shortly after the answers; the file is written beside the game. False, and no file, while nobody is
    /// logged in. Developers' scenes leave it alone.
    bool SaveAsFile();
    /// In place of what the model holds; nobody listens afterwards. False when there is no good copy.
    bool LoadFromFile();
    void DeleteCacheFile() const;

    // ---- Friends, also by their id at the game server. Their cache saves the server from being sent all of
    // ---- them at every start.

    /// nullptr for who doesn't play.
    ServerDatas::Friend* FriendByUserId(std::string_view inUserId);
    /// The platform ids of the friends who play, by their id at the game server.
    const OrderedMap<std::string, std::string>& friend_set_by_user_id() const { return _friendsByUserId; }
    /// After changing friends.
    void OnUpdateFriendSet();
    /// The next cache counts from now.
    void AllowUpdateTime() { _isCacheTimeDue = true; }
    /// False when there is no cache, or one too old.
    bool LoadFriendSetFromFile();
    static std::string GetFriendSetPath(std::string_view inUserId);

    /// Milliseconds since 1970 at the last answer; 0 before the first.
    double _stm = 0;

    // ---- What the server tells, each under the name that it has in an answer. Friends stand under their
    // ---- platform ids. A single record may be missing; then it reads as an empty one.

    template <class T> using Set = OrderedMap<std::string, T>;
    template <class T> using List = std::vector<T>;

    Maybe<ServerDatas::AgreePerDevice> agree_per_device;
    Maybe<ServerDatas::AgreePerUser> agree_per_user;
    std::string album_reward;
    Set<ServerDatas::Album> album_set;
    Maybe<ServerDatas::Attend> attend;
    bool attend_checkin = false;
    Set<ServerDatas::Attend> attend_set;
    Maybe<ServerDatas::CashTree> cash_tree;
    Set<ServerDatas::Character> character_set;
    List<ServerDatas::VeskoReward> vesko_reward_list;
    Maybe<ServerDatas::CouponResult> coupon_result;
    bool device_id_updated = false;
    Set<ServerDatas::Episode> episode_set;
    Maybe<ServerDatas::EventCampaign> event_campaign;
    List<ServerDatas::EventCampaign> event_campaign_list;
    Maybe<ServerDatas::EventCampaignStat> event_campaign_stat;
    Set<ServerDatas::EventCampaignStat> event_campaign_stat_set;
    List<ServerDatas::EventGiftCoupon> event_gift_coupon_list;
    Set<ServerDatas::EventGiftStat> event_gift_stat_set;
    Maybe<ServerDatas::EventProgress> event_progress;
    Set<ServerDatas::EventProgress> event_progress_set;
    Maybe<ServerDatas::ExistAttr> exist_attr;
    Set<ServerDatas::ExistItem> exist_item_set;
    Maybe<ServerDatas::ExistStage> exist_stage;
    Maybe<ServerDatas::ExistUser> exist_user;
    Set<Set<ServerDatas::FriendScore>> friend_score_set_set;
    Set<ServerDatas::Friend> friend_set;
    Set<ServerDatas::FriendStage> friend_stage_set;
    Set<ServerDatas::GameRsc> game_rsc_set;
    Maybe<ServerDatas::GameStatus> game_status;
    Set<ServerDatas::Gamefriend> gamefriend_set;
    Maybe<ServerDatas::HigherPriceOfRecently> higher_price_of_recently;
    Maybe<ServerDatas::InviteReward> invite_reward;
    List<ServerDatas::InviteRewardId> invite_reward_id_list;
    List<ServerDatas::Item> item_list;
    Set<ServerDatas::Item> item_set;
    std::string left;
    Maybe<ServerDatas::LuckyboxReward> luckybox_reward;
    List<ServerDatas::Maintenance> maintenance_list;
    Maybe<ServerDatas::Message> message;
    Set<ServerDatas::Message> message_set;
    Maybe<ServerDatas::MessageStat> message_stat;
    Set<ServerDatas::MissionStat> mission_stat_set;
    List<ServerDatas::Mreport> mreport_list;
    std::string notice;
    Maybe<ServerDatas::OfflineHistory> offline_history;
    std::string otp;
    List<ServerDatas::PackageStatus> package_status_list;
    Set<ServerDatas::Parcel> parcel_set;
    Maybe<ServerDatas::ParcelStat> parcel_stat;
    std::string payment_enc;
    List<ServerDatas::PaymentLogWeek> payment_log_week_list;
    Maybe<ServerDatas::PaymentStatsDaily> payment_stats_daily;
    Maybe<ServerDatas::PaymentStatsMonthly> payment_stats_monthly;
    Set<ServerDatas::PaymentStatsTotal> payment_stats_total_set;
    std::string payment_ticket;
    Maybe<ServerDatas::PlatformType> platform_type;
    Maybe<ServerDatas::PlayerRemoveResp> player_remove_resp;
    bool registered = false;
    Maybe<ServerDatas::ReportResult> report_result;
    bool reward_destroyed = false;
    List<ServerDatas::Reward> reward_list;
    Maybe<ServerDatas::RouletteInterval> roulette_interval;
    Maybe<ServerDatas::RouletteReward> roulette_reward;
    Set<ServerDatas::SlotInfo> slot_info_set;
    List<ServerDatas::StageClearAllReward> stage_clear_all_reward_list;
    Maybe<ServerDatas::StageInfo> stage_info;
    Set<ServerDatas::Stage> stage_set;
    Set<ServerDatas::StructureSkins> structure_skins_set;
    Set<ServerDatas::StructureStat> structure_stat_set;
    bool success = false;
    Maybe<ServerDatas::Todo> todo;
    Set<ServerDatas::TreasureRewardStatus> treasure_reward_status_set;
    Set<ServerDatas::TutorialRewardStatus> tutorial_reward_status_set;
    Maybe<ServerDatas::UserAttr> user_attr;
    Maybe<ServerDatas::UserData> user_data;
    Maybe<ServerDatas::UserEvent> user_event;
    List<ServerDatas::UserEventGift> user_event_gift_list;
    Maybe<ServerDatas::UserEventRaffleResult> user_event_raffle_result;
    Set<ServerDatas::UserEvent> user_event_set;
    Set<ServerDatas::UserFlag> user_flag_set;
    Maybe<ServerDatas::UserInfo> user_info;
    Maybe<ServerDatas::UserPlatform> user_platform;
    List<ServerDatas::UserPlatform> user_platform_list;
    Maybe<ServerDatas::UserProfile> user_profile;
    Set<ServerDatas::UserProfile> user_profile_set;

    void Fields(FieldList& f);

private:
    void UpdateFriendSet();
    void CacheFriendSet();

    DelayedCallObject _nextSave;
    /// When `_stm` came, on the device's own clock.
    double _stampArrived = 0;
    OrderedMap<std::string, std::string> _friendsByUserId;
    /// In milliseconds, on the server's local clock; 0 for a cache that doesn't count.
    double _friendCacheTime = 0;
    bool _isCacheTimeDue = false;
    std::array<Event<EEventListenerKey>, 7> _listeners;
};
