#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Image;
class Label;
namespace ServerStatics {
struct ItemPackage;
}

/// What is in a package and what it costs, beside its button.
class ItemPackageCard : public MRVBehaviour {
public:
    void Show(const ServerStatics::ItemPackage& inPackage);
    void Fields(FieldList& f) override;

private:
    Ref<Image> _icon;
    Ref<Label> _count, _price;
    /// Crossed out; hidden without a discount.
    Ref<Label> _oldPrice;
};
