#pragma once
#include "base/Event.h"
#include "server/client/model/TimeSimulator.h"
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
///     _stars->SetText(std::to_string(model.user_attr->star));
///     model.AddEventListener({this, &StarCounter::OnChanged}, ServerModel::EEventListenerKey::user_attr);
///
/// An answer replaces records, so keep values or ids of them, not pointers.
class ServerModel : public IServerData {
public:
    static ServerModel& Instance();
    /// The next one who asks gets a new model.
    static void Dispose();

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
    /// By the name of a member; others than those above call nobody.
    void Dispatch(std::string_view inKey);

    ServerModel();
    ~ServerModel() override;
    /// Forgets the player, and stops his heart clock and the server's; keeps who listens.
    void Clear();
    void ClearItemSet() { item_set.clear(); }
    /// Makes the model hear of its own changes again, after `RemoveAllListeners`.
    void Init();

    // ---- What is asked most

    std::string user_id() const override { return user_info->id; }
    int currentStage() const { return stage_info->current_stage; }
    static constexpr int NOERROR = -1, NODATA = 0;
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
    /// None when there is no mail at all.
    using Messages = std::optional<std::vector<ServerDatas::Message>>;
    Messages GetMessagesByType(EMessageType inType) const;
    Messages GetMessagesByCampaign(std::string_view inCampaign) const;

    // ---- On the device: a copy of the model for each player

    std::string FilePath() const;
    /// At once; after an answer the same is done beside the game. False, and no file, while nobody is logged
    /// in and when it can't be written. Developers' scenes leave the file alone.
    bool SaveAsFile();
    /// In place of what the model holds; nobody listens afterwards. False when there is no good copy.
    bool LoadFromFile();
    void DeleteCacheFile() const;

    // ---- Friends

    // Their cache saves the server from sending all of them at every start.

    /// nullptr for who doesn't play.
    ServerDatas::Friend* FriendByUserId(std::string_view inUserId);
    /// The platform ids of the friends who play, by their id at the game server.
    const OrderedMap<std::string, std::string>& friend_set_by_user_id() const { return _friendsByUserId; }
    /// After changing friends.
    void OnUpdateFriendSet();
    /// Whether the friends differ from those that were read from the cache.
    void SetDirtyFriendSet(bool inIsDirty) { _dirtyFriendSet = inIsDirty; }
    /// Writes the cache if they do.
    void CacheFriendSet();
    /// The next cache counts from now.
    void AllowUpdateTime() { _isCacheTimeDue = true; }
    /// False when there is no cache, or one too old.
    bool LoadFriendSetFromFile();
    static std::string GetFriendSetPath(std::string_view inUserId);

    /// Milliseconds since 1970 at the last answer; 0 before the first.
    double _stm = 0;
    TimeSimulator timeSimulator;

    // ---- What the server tells

    // `AnswerFields.inc` lists it: `user_attr`, `item_set` and so on. Friends stand under their platform ids.
    // A single record may be missing; then it reads as an empty one.

    template <class T> using Set = OrderedMap<std::string, T>;
    template <class T> using List = std::vector<T>;

#define ANSWER(Type, name) Type name;
#include "server/client/model/AnswerFields.inc"
#undef ANSWER

    void Fields(FieldList& f);

private:
    void Forget();
    std::function<bool()> PrepareSave() const;
    void SaveBesideTheGame() const;
    void UpdateFriendSet();

    OrderedMap<std::string, std::string> _friendsByUserId;
    /// In milliseconds, on the server's local clock; 0 for a cache that doesn't count.
    double _friendCacheTime = 0;
    bool _isCacheTimeDue = false, _dirtyFriendSet = false;
    std::array<Event<EEventListenerKey>, 7> _listeners;
};
