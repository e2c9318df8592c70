/*
 * Splits a reward text into its numbers and finds the prize behind a gift message.
 */
#include "server/data/records/Mailbox.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "server/data/rows/Events.h"

ItemReward::ItemReward(std::string_view inText)
{
    const auto parts = Text::Split(inText, ':');
    // "0:2:100" gives COIN, 2 and 100; "0:100" has two parts and keeps the defaults.
    if (parts.size() != 3)
        return;
    rewardType = ERewardType(ExtensionMethod::IntValue(parts[0]));
    rewardSubType = ExtensionMethod::IntValue(parts[1]);
    rewardQuantity = ExtensionMethod::IntValue(parts[2]);
}

const ServerStatics::EventGifts* ServerDatas::Message::targetEventGift() const
{
    return isEventGiftReward() ? ServerStatics::EventGifts::GetByCode(gift_code) : nullptr;
}
