#include "events/rewards/RewardItemDetail.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"

COMPONENT(RewardItemDetail);

void RewardItemDetail::Fields(FieldList& f)
{
    f("_rewardImage", _rewardImage)("_rewardEffect", _rewardEffect)("_txtCount", _txtCount);
}

void RewardItemDetail::Init(ERewardType inType, int inCount, bool inShowsEffect)
{
    DisplayMissionType(inType);
    if (!inShowsEffect)
        _rewardEffect->SetEnabled(false);
    _txtCount->SetText(std::to_string(inCount));
    _rewardType = inType;
}

void RewardItemDetail::DisplayMissionType(ERewardType inType)
{
    SetImage(Sprite::Load(Text::Format("TexturePack/Ingame/ingame_ui/reward_{0}", int(inType))));
}

void RewardItemDetail::SetImage(Asset<Sprite> inSprite)
{
    _rewardImage->SetSprite(std::move(inSprite));
}

void RewardItemDetail::HideExceptImage()
{
    _txtCount->SetText("");
    _rewardEffect->SetEnabled(false);
}
