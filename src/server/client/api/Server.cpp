/*
 * Puts together the calls that the generated functions of MRVServer cannot make from plain values.
 * The log-in family gathers its parameters from the signed-in user, the device and the client's
 * version, and leaves out some that are empty. The others fix a value, choose between two calls or
 * send a value under another name. The functions here only build and return a ServerCall; sending
 * it is left to the caller.
 */
#include "server/client/api/Server.h"
#include "engine/Device.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/MRVCommon.h"

using enum EServerMethod;

namespace {
std::string DeviceName()
{
    return Device::Model() + "_" + Device::OperatingSystem();
}
} // namespace

ServerCall Server::batch(const std::vector<ServerCall>& inCalls)
{
    Json entries = Json::Array();
    for (const ServerCall& call : inCalls)
        entries.Add(call.PublishToJsonClass());
    return MRVServer::batch(entries);
}

ServerCall Server::init(const std::optional<std::string>& inLocalSavedVersion, bool inReinit)
{
    // Both log-ins carry the same parameters; only the method differs.
    ServerCall call(inReinit ? INIT_RE : INIT);
    // Without a saved version the text {"0":0} is sent, never an empty one.
    call.AddParam("v_s", inLocalSavedVersion.value_or("{\"0\":0}"))
        .AddParam("v_a", MRVCommon::CLIENT_VERSION());
    const auto me = Services.SignedInUser();
    if (me) {
        if (!ExtensionMethod::IsNullOrEmpty(me->id))
            call.AddParam("platform_id", me->id);
        if (!ExtensionMethod::IsNullOrEmpty(me->playerId))
            call.AddParam("player_id", me->playerId);
        if (Services.SocialPlatform() == "KAKAO")
            call.AddParam("uuid", me->uuid).AddParam("access_token", me->accessToken);
        call.AddParam("country", Services.CountryCode());
    } else
        Log::Error("[GS] user info is null");
    // As long as it is unknown whether he is a guest, he counts as none, and the device's real id
    // is sent.
    const bool isGuest = Services.IsGuest().value_or(false);
    return call.AddParam("os", MRVCommon::serverOsKey)
        .AddParam("device_id", isGuest ? ServerWire::GUEST_DEVICE_ID : Device::UniqueId())
        .AddParam("device_name", DeviceName())
        .AddParam("ca", me ? me->carrier : "")
        .AddParam("lang", Device::Language())
        .AddParam("push_agree", "True");
}

ServerCall Server::init_re()
{
    ServerCall call(INIT_RE);
    const auto me = Services.SignedInUser();
    if (me && !ExtensionMethod::IsNullOrEmpty(me->id))
        call.AddParam("platform_id", me->id);
    // Here the device's own id is sent for a guest too, while init puts GUEST_DEVICE_ID in its
    // place.
    call.AddParam("device_id", Device::UniqueId()).AddParam("os", MRVCommon::serverOsKey);
    if (me)
        call.AddParam("player_id", me->playerId);
    return call;
}

ServerCall Server::init_session()
{
    ServerCall call(INIT_SESSION);
    call.AddParam("v_a", MRVCommon::CLIENT_VERSION());
    if (const auto me = Services.SignedInUser())
        call.AddParam("platform_id", me->id);
    return call.AddParam("os", MRVCommon::serverOsKey).AddParam("device_id", Device::UniqueId());
}

ServerCall Server::register_()
{
    ServerCall call(REGISTER);
    const auto me = Services.SignedInUser();
    if (me && !me->id.empty())
        call.AddParam("platform_id", me->id);
    return call.AddParam("os", MRVCommon::serverOsKey)
        .AddParam("device_id", Device::UniqueId())
        .AddParam("device_name", DeviceName())
        .AddParam("ca", me ? me->carrier : "")
        .AddParam("lang", Device::Language())
        .AddParam("country", Services.CountryCode());
}

ServerCall Server::stage_reset(int64_t stage)
{
    // Stage 0 is never sent as a number: the parameter is left out instead. The class name in
    // front is needed, as the bare name would find this function again and recurse without end.
    return stage == 0 ? MRVServer::stage_reset() : MRVServer::stage_reset(stage);
}

ServerCall Server::roulette(int64_t event_id)
{
    // user_id takes no value of its own, so the two texts belong to event_id and condition.
    return {ROULETTE, "user_id event_id:int condition:int", {std::to_string(event_id), "99"}};
}

ServerCall Server::payment_cash_ticket(int64_t payment_id, const std::string& gift_target_id)
{
    return wpayment_cash_ticket(payment_id, gift_target_id);
}
ServerCall Server::payment_cash_ticket(int64_t payment_id)
{
    // Without the class name in front this overload would call itself.
    return MRVServer::payment_cash_ticket(payment_id);
}

ServerCall Server::payment_cash_accept(const std::string& payment_ticket, const std::string& payment_enc)
{
    return {PAYMENT_CASH_ACCEPT, "user_id payment_ticket payment_enc", {payment_ticket, payment_enc}};
}

ServerCall Server::reward_sleepuser(const std::string& reward_user_id)
{
    // In the rows user_id means the player himself and is passed over when values are matched, so
    // another player's id has to be added by name.
    return ServerCall(REWARD_SLEEPUSER).AddParam("user_id", reward_user_id);
}
