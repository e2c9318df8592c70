#include "events/SpecialOfferManager.h"
#include "events/PermanentEventExtension.h"
#include "foundation/helpers/TimeUtil.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "server/client/local/LocalDataManager.h"
#include "server/data/statics/Statics.h"

namespace {
constexpr const char* LOCAL_DATA_UNIQUE_KEY = "SPECIAL_OFFER_UNIQUE_KEY";

std::string BoughtKey(const SpecialOfferManager::Offer& inOffer)
{
    return Text::Format("{0}_{1}", LOCAL_DATA_UNIQUE_KEY, inOffer.end_at);
}
} // namespace

SpecialOfferManager& SpecialOfferManager::It()
{
    return *MrvSingletonManager::Get<SpecialOfferManager>();
}

bool SpecialOfferManager::Init()
{
    const auto* event =
        PermanentEventExtension::FirstEnabledForUI(ServerStatics::PermanentEvent::SPECIAL_OFFER);
    if (!event)
        return false;
    SetSpecialOffer(Offer::GetOfferBySubId(event->subevent_id));
    if (_specialOffer)
        _endTime = event->end_date();
    return _specialOffer.has_value();
}

void SpecialOfferManager::SetSpecialOffer(Offers inEnableEvents)
{
    CheckInvalidSpecialOffer(inEnableEvents);
    _specialOffer.reset();
    if (!inEnableEvents.empty())
        _specialOffer = GetEventByPriority(inEnableEvents)->id;
}

void SpecialOfferManager::CheckInvalidSpecialOffer(Offers& ioEnableEvents)
{
    std::erase_if(ioEnableEvents, [](const Offer* inOffer) {
        return LocalDataManager::Instance().GetUserData<bool>(BoughtKey(*inOffer));
    });
}

const SpecialOfferManager::Offer* SpecialOfferManager::GetEventByPriority(Offers& ioEnableEvents)
{
    std::ranges::stable_sort(ioEnableEvents, {}, &Offer::order);
    return ioEnableEvents.front();
}

void SpecialOfferManager::SavePurchaseInfoLocalData(const Offer& inData)
{
    LocalDataManager::Instance().SetUserData(BoughtKey(inData), true, true);
}

void SpecialOfferManager::OnOrderSettled(std::string_view inProductId)
{
    for (const Offer* offer : Offer::ToList())
        if (const auto* row = ServerStatics::Payment::GetPaymentById(offer->payment_id);
            row && row->market_item_id == inProductId)
            SavePurchaseInfoLocalData(*offer);
}

const SpecialOfferManager::Offer* SpecialOfferManager::RunningOfferData() const
{
    return _specialOffer ? Statics::Instance().special_offer_mrv.Find(*_specialOffer) : nullptr;
}

double SpecialOfferManager::GetRemainTime() const
{
    return (_endTime - TimeUtil::GetDateTimeNowTimeZone()) / 1.0s;
}
