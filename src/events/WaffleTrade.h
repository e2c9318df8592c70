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

    /// The days are those of the device, in its own time zone.
    static int TradesOfToday();
    static bool IsAllowedToday(const ServerStatics::Events& inEvent);
    /// Whether a trade was done whose prize the player hasn't seen. `Make` then only shows that prize, and
    /// costs nothing.
    static bool HasUnseen();
    void Make(int inTradesOfToday, const Callback<bool>& inOnMade);

    /// Whether the latest trade got no answer, and may have been done or not. Until that is settled the
    /// server may hear of no other butterflies of its campaign.
    static bool IsInDoubt(const std::string& inCampaign);
    /// Asks the server whether the trade in doubt was done. Without a doubt it does nothing, and calls nobody
    /// back.
    void Settle(const Callback<bool>& inOnSettled = {});

private:
    /// inLeft is the count of the trade's campaign after it; none when the game doesn't know.
    void Send(const ServerCall& inTrade, std::optional<int> inLeft, const Callback<bool>& inOnMade);

    /// The butterflies that the trade in doubt takes off the count here if it was done. None after a new
    /// start: that has brought the server's count.
    int _cost = 0;
};
