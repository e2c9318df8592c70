#include "server/client/model/ServerModel.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/client/model/AnswerKeys.h"
#include "server/data/statics/Statics.h"

using EKey = ServerModel::EEventListenerKey;

namespace {
/// In the order of `EEventListenerKey`.
constexpr std::string_view LISTENED[] = {"friend_set",         "item_set",  "message_stat", "stage_info",
                                         "structure_stat_set", "user_attr", "user_flag_set"};
} // namespace

ServerModel& ServerModel::Instance()
{
    static ServerModel instance;
    return instance;
}

// In place, because others keep references to it.
void ServerModel::Dispose()
{
    ServerModel& model = Instance();
    model.Clear();
    std::destroy_at(&model);
    std::construct_at(&model);
}

ServerModel::ServerModel()
{
    Forget();
    Init();
}

ServerModel::~ServerModel() = default;

bool ServerModel::ParseServerResponse(EServerMethod, const std::string& inText)
{
    const Json answer = Json::Parse(inText, "The server's answer");
    const Json& data = answer["data"];
    if (data.IsNothing())
        return false;
    if (const double now = answer["_stm"].Double(); now != 0) {
        _stm = now;
        timeSimulator.Simulate(now);
    }
    if (!data.IsObject())
        return false;

    error.reset();
    for (const auto& [name, value] : data.Members())
        if (const AnswerKey* key = AnswerKey::Find(name))
            key->merge(*this, value);
    for (const auto& [name, value] : data.Members())
        Dispatch(name);
    SaveBesideTheGame();
    return true;
}

void ServerModel::AddEventListener(const Listener& inListener, EKey inKey)
{
    _listeners[size_t(inKey)].Add(inListener);
}
void ServerModel::RemoveEventListener(const Listener& inListener, EKey inKey)
{
    _listeners[size_t(inKey)].Remove(inListener);
}
void ServerModel::RemoveEventListener(const Listener& inListener)
{
    for (auto& listeners : _listeners)
        listeners.Remove(inListener);
}
void ServerModel::RemoveAllListeners()
{
    _listeners = {};
}
void ServerModel::Dispatch(EKey inKey)
{
    _listeners[size_t(inKey)](inKey);
}
void ServerModel::Dispatch(std::string_view inKey)
{
    if (const auto listened = std::ranges::find(LISTENED, inKey); listened != std::end(LISTENED))
        Dispatch(EKey(listened - LISTENED));
}

void ServerModel::Clear()
{
    Forget();
    timeSimulator.Stop();
    Services.StopHeartClock();
}

void ServerModel::Forget()
{
    for (const AnswerKey& key : AnswerKey::All())
        if (key.clear)
            key.clear(*this);
    _friendsByUserId.clear();
    _friendCacheTime = 0;
}

void ServerModel::Init()
{
    Services.ServerNow = [this] { return timeSimulator.Stamp(); };
    Services.UserId = [this] { return user_id(); };
    AddEventListener({this, [this](EKey) { OnUpdateFriendSet(); }}, EKey::friend_set);
}

void ServerModel::Fields(FieldList& f)
{
    f("_stm", _stm);
    for (const AnswerKey& key : AnswerKey::All())
        if (key.list)
            key.list(*this, key.name, f);
}

int ServerModel::latestErrorCode() const
{
    return error ? ExtensionMethod::IntValue(error->code) : NOERROR;
}

bool ServerModel::wasRefused() const
{
    // The game's own codes for what got lost are below 0.
    const int code = latestErrorCode();
    const auto known = Statics::Instance().GetErrorMsgs(code);
    return code >= 0 && !(known && known->type == ServerDatas::ErrorMsgs::SHOWPOPUP_RETRY);
}

DateTime ServerModel::serverTime() const
{
    return DateTime::FromUnixMilliseconds(Services.ServerNow());
}

DateTime ServerModel::localServerTime() const
{
    return serverTime() + timeSimulator.GMT();
}

namespace {
/// The first that fits, or nullptr.
template <class T, class F> const T* First(const std::vector<T>& inList, F inFits)
{
    const auto found = std::ranges::find_if(inList, inFits);
    return found == inList.end() ? nullptr : &*found;
}

template <class F> ServerModel::Messages MessagesOf(const ServerModel& inModel, F inFits)
{
    if (inModel.message_set.empty())
        return std::nullopt;
    std::vector<ServerDatas::Message> result;
    for (const auto& [id, message] : inModel.message_set)
        if (inFits(message))
            result.push_back(message);
    return result;
}
} // namespace

const ServerDatas::Maintenance* ServerModel::GetMaintenance() const
{
    return First(maintenance_list, [](auto& inWindow) { return inWindow.IsEnabled(); });
}

const ServerDatas::UserEventGift* ServerModel::GetUserEventGift(std::string_view inGiftCode) const
{
    return First(user_event_gift_list, [&](auto& inGift) { return inGift.gift_code == inGiftCode; });
}

bool ServerModel::IsAllowedProfileOpen(const std::string& inUserId) const
{
    const ServerDatas::UserProfile* profile = user_profile_set.Find(inUserId.empty() ? user_id() : inUserId);
    return profile && profile->img_visible == "1";
}

ServerModel::Messages ServerModel::GetMessagesByType(EMessageType inType) const
{
    return MessagesOf(*this, [&](auto& inMessage) { return inMessage.GetMessageType() == inType; });
}

ServerModel::Messages ServerModel::GetMessagesByCampaign(std::string_view inCampaign) const
{
    return MessagesOf(*this, [&](auto& inMessage) { return inMessage.campaign == inCampaign; });
}
