#pragma once
#include "engine/draw/Sprite.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "server/data/records/Mailbox.h"

class Image;
class Label;

/// A kind of reward and its count, with a picture of the stage's sheets and a glow behind it.
class RewardItemDetail : public MRVBehaviour {
public:
    static constexpr float IMAGE_WIDTH = 80;

    void Init(ERewardType inType, int inCount, bool inShowsEffect);
    void DisplayMissionType(ERewardType inType);
    ERewardType GetRewardType() const { return _rewardType; }
    void SetImage(Asset<Sprite> inSprite);
    void HideExceptImage();

    void Fields(FieldList& f) override;

private:
    Ref<Image> _rewardImage, _rewardEffect;
    Ref<Label> _txtCount;
    ERewardType _rewardType = UNKNOWN;
};
