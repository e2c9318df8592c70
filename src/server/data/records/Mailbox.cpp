#include "server/data/records/Mailbox.h"

int ServerDatas::Message::RewardPart(size_t inIndex) const
{
    const auto parts = Text::Split(item_ids, ':');
    return parts.size() == 3 ? Text::ToInt(parts[inIndex]).value_or(0) : 0;
}
