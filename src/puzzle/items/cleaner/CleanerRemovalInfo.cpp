#include "puzzle/items/cleaner/CleanerRemovalInfo.h"
#include "base/Lists.h"

void CleanerRemovalInfo::Add(Vec2 inPos, int inIndex)
{
    Lists::AddOnce(IndiceAt(inPos), inIndex);
}

void CleanerRemovalInfo::Add(Vec2 inPos, const std::vector<int>& inRemovingIndice)
{
    std::ranges::copy(inRemovingIndice, std::back_inserter(IndiceAt(inPos)));
}

std::vector<int>& CleanerRemovalInfo::IndiceAt(Vec2 inPos)
{
    if (_datas.empty() || _datas.back().Pos != inPos)
        _datas.push_back({inPos, {}});
    return _datas.back().RemovingIndice;
}

std::optional<CleanerRemovalInfoData> CleanerRemovalInfo::GetNext()
{
    if (_datas.empty())
        return std::nullopt;
    CleanerRemovalInfoData next = std::move(_datas.front());
    _datas.erase(_datas.begin());
    return next;
}
