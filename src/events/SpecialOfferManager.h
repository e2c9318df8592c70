#pragma once
#include "base/DateTime.h"
#include "base/Ref.h"

namespace ServerStatics {
struct SpecialOfferMrv;
}

/// Knows which special offer is on and until when. The device remembers those that the player has bought. It
/// ends with the return to the title, where another player may log in.
class SpecialOfferManager : public Tracked {
public:
    using Offer = ServerStatics::SpecialOfferMrv;
    using Offers = std::vector<const Offer*>;

    static SpecialOfferManager& It();

    /// Chooses the offer; false when there is none. Outside the event's hours the last choice stays.
    bool Init();
    void SetSpecialOffer(Offers inEnableEvents);
    /// Drops those that were bought.
    static void CheckInvalidSpecialOffer(Offers& ioEnableEvents);
    /// Sorts them by their order and gives the first, which has to be there.
    static const Offer* GetEventByPriority(Offers& ioEnableEvents);
    /// Remembers that the player has bought it.
    static void SavePurchaseInfoLocalData(const Offer& inData);
    /// The same for a product whose buyer had left the game before he got it. Its id is a row's
    /// `market_item_id`.
    static void OnOrderSettled(std::string_view inProductId);

    /// nullptr for none.
    const Offer* RunningOfferData() const;
    /// On the server's local clock.
    DateTime EndTime() const { return _endTime; }
    /// Seconds; below zero once it is over.
    double GetRemainTime() const;
    bool HasRunningOffer() const { return RunningOfferData() && GetRemainTime() > 0; }

private:
    /// The offer's id, not its row: the next log-in brings new rows.
    std::optional<int> _specialOffer;
    DateTime _endTime;
};
