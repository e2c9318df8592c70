#pragma once
#include "foundation/helpers/ItemIdsData.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Image;
class Label;

/// One item of a special offer, on a stand.
class SpecialOfferItemInfo : public MRVBehaviour {
public:
    /// Which of how many it is.
    void Init(int inIndex, int inCount, const ItemIdsData& inData);
    void Fields(FieldList& f) override;

private:
    Ref<Image> _imgReward, _imgTable;
    Ref<Label> _txtCount;
    /// Left, middle, right.
    std::vector<Asset<Sprite>> _tableImages;
};
