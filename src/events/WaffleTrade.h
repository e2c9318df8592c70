#pragma once
#include "base/Callback.h"

class ServerCall;
namespace ServerStatics {
struct Events;
}

/// The trade of butterflies for a gift. Whatever gets lost, the player has either his butterflies or his
/// prize: the server is asked what has become of a trade that it didn't answer.
class WaffleTrade : public Tracked {
public:
    /// The user flag that counts the trades of a day.
    static constexpr const char* TRADES_FLAG = "EVENT_COLLECT_WAFFLE_REWARD_COUNT";

    /// By the day and the month of the device, in its own zone.
    static int TradesOfToday();
    static bool IsAllowedToday(const ServerStatics::Events& inEvent);
    /// One was done whose prize he hasn't seen. The next one only shows it, and costs nothing.
    static bool HasUnseen();
    void Make(int inTradesOfToday, const Callback<bool>& inOnMade);

    /// Nobody knows whether the latest was done. Until then the server may hear of no other butterflies.
    static bool IsInDoubt();
    /// Asks the server. Without a doubt it does nothing, and calls nobody.
    void Settle(const Callback<bool>& inOnSettled = {});

private:
    void Send(const ServerCall& inTrade, const std::string& inCampaign, int inLeft,
              const Callback<bool>& inOnMade);

    /// What the one in doubt takes off the count here if it was done. Nothing after a new start: that has
    /// brought the server's count.
    int _cost = 0;
};
