#pragma once
#include "server/client/api/MRVServer.h"

/// What the game asks of its server. `ServerApis.inc` lists the calls with their values; a value that is
/// absent is `std::nullopt`, or just left out at the end. `ServerCall` says how they are sent.
///
/// These few the game makes in a way of its own.
class Server : public MRVServer {
public:
    using MRVServer::batch, MRVServer::init, MRVServer::init_re, MRVServer::init_session,
        MRVServer::register_, MRVServer::roulette, MRVServer::payment_cash_accept,
        MRVServer::reward_sleepuser;

    /// All of them or, when one fails, none.
    static ServerCall batch(const std::vector<ServerCall>& inCalls);

    /// The log-in. The server sends the static tables that are newer than this version text says, without one
    /// all. inReinit also binds the account to this device.
    static ServerCall init(const std::optional<std::string>& inLocalSavedVersion, bool inReinit);
    /// Binds the account to this device.
    static ServerCall init_re();
    /// After a while in the background.
    static ServerCall init_session();
    static ServerCall register_();

    /// Stage 0 stands for all.
    static ServerCall stage_reset(int64_t stage);
    static ServerCall roulette(int64_t event_id);
    /// Who buys for himself has an empty gift target. The form without one is a different call of the
    /// server's: "payment/…", not "wpayment/…".
    static ServerCall payment_cash_ticket(int64_t payment_id, const std::string& gift_target_id);
    static ServerCall payment_cash_ticket(int64_t payment_id);
    static ServerCall payment_cash_accept(const std::string& payment_ticket, const std::string& payment_enc);
    static ServerCall reward_sleepuser(const std::string& reward_user_id);
};
