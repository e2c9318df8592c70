#include "events/popups/SpecialOfferItemInfo.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"

COMPONENT(SpecialOfferItemInfo);

namespace {
/// The picture of this item is flat, and would sink into its stand.
constexpr int CRAB = 3001;
} // namespace

void SpecialOfferItemInfo::Fields(FieldList& f)
{
    f("_imgReward", _imgReward)("_imgTable", _imgTable)("_txtCount", _txtCount)("_tableImages", _tableImages);
}

void SpecialOfferItemInfo::Init(int inIndex, int inCount, const ItemIdsData& inData)
{
    _imgReward->SetSprite(inData.GetSpriteImage());
    _imgReward->transform().SetLocalScale(0.8f);
    if (inData.item_subId == CRAB)
        _imgReward->transform().SetLocalPosition({0, 20, 0});
    _txtCount->SetText(Text::Format("x{0}", inData.item_count));
    if (inCount >= 1 && inCount <= 3)
        _imgTable->SetSprite(_tableImages[inCount == 1                   ? 1
                                          : inIndex == 0                 ? 0
                                          : inCount == 3 && inIndex == 1 ? 1
                                                                         : 2]);
}
