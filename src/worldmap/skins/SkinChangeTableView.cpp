/*
 * Fills the list of skins in the selection panel and passes taps back to it. A tap goes to
 * SkinSelection::SelectItem, which calls Reset with the new index, and ResetCell then sets up the
 * cells through Init. An item therefore doesn't mark itself as chosen when tapped.
 */
#include "worldmap/skins/SkinChangeTableView.h"
#include "engine/interface/Label.h"
#include "worldmap/map/TownAssets.h"
#include "worldmap/skins/SkinSelection.h"
#include "worldmap/skins/Skins.h"

COMPONENT(SkinSelectionItem);
COMPONENT(SkinChangeTableView);

void SkinSelectionItem::Fields(FieldList& f)
{
    f("OBJ_priceInfo", OBJ_priceInfo)("IMG_skin", IMG_skin)("IMG_check", IMG_check)("TXT_price", TXT_price);
    f("IMG_base_normal", IMG_base_normal)("IMG_base_selected", IMG_base_selected);
    f("IMG_price_bg_normal", IMG_price_bg_normal)("IMG_price_bg_selected", IMG_price_bg_selected);
}

void SkinSelectionItem::Init(int inIndex, const Skins::Skin& inSkinData, bool isSelected, bool isMissionMode,
                             Ref<SkinSelection> inParent)
{
    _index = inIndex;
    _parent = inParent;
    // Stores the flag for OnButtonEvent and switches the images in one go.
    ClickItem(bSelected = isSelected);
    IMG_skin->SetSprite(TownAssets::GetSprite(inSkinData.icon_assetbundle_id, inSkinData.icon));
    // Confirming costs nothing in a mission or for a skin already owned, so neither shows a price.
    // With a price, the icon sits 5 units higher.
    const bool hasPrice = !isMissionMode && !Skins::IsOwned(inSkinData);
    OBJ_priceInfo->SetActive(hasPrice);
    IMG_skin->sceneObject().rectTransform().SetAnchoredPosition({0, hasPrice ? 5.f : 0.f});
    TXT_price->SetText(Text::Format("{0:N0}", Skins::PriceOf(inSkinData)));
}

void SkinSelectionItem::ClickItem(bool isOn)
{
    for (const auto& image : {IMG_base_normal, IMG_price_bg_normal})
        image->SetEnabled(!isOn);
    for (const auto& image : {IMG_base_selected, IMG_price_bg_selected, IMG_check})
        image->SetEnabled(isOn);
}

void SkinSelectionItem::OnButtonEvent(Ref<Button>)
{
    // The chosen skin ignores further taps, so its preview doesn't start over. The request is
    // unforced, so it is dropped while the panel slides in or out.
    if (!bSelected)
        _parent->SelectItem(_index, false);
}

void SkinChangeTableView::Reset(std::vector<Skins::Skin> inSkinDataArr, int initIndex, bool isMissionMode,
                                Ref<SkinSelection> inParent)
{
    _skinDataArr = std::move(inSkinDataArr);
    _initIndex = initIndex;
    _isMissionMode = isMissionMode;
    _parent = inParent;
    // Comes after the fields are set, since ResetCell reads them and indexes _skinDataArr by cell.
    SetTotalCellCount(int(_skinDataArr.size()));
}

void SkinChangeTableView::ResetCell(int, int, MRVBaseTableViewCell& inCell)
{
    const int index = inCell.cellIndex;
    static_cast<SkinSelectionItem&>(inCell).Init(index, _skinDataArr[index], index == _initIndex,
                                                 _isMissionMode, _parent);
}
