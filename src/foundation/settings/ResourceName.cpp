#include "foundation/settings/ResourceName.h"
#include "base/Text.h"

std::string ResourceName::GetStageID(int inNumber)
{
    return STAGE_PREFIX + std::to_string(inNumber);
}

int ResourceName::GetReverseStageID(std::string_view inStageId)
{
    return Text::ToInt(Text::Replace(inStageId, STAGE_PREFIX, "")).value_or(0);
}
