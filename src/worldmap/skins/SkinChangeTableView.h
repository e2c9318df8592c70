/*
 * Declares the list of skins in the selection panel and the cells that it is made of. The view
 * keeps its own copy of the skins and gives each cell its skin, along with the panel to which taps
 * are reported.
 */
#pragma once
#include "engine/interface/Button.h"
#include "server/data/rows/World.h"
#include "ui/MRVBaseTableView.h"

class Label;
class SkinSelection;

/// One skin to be tried on, with its price unless the player has it.
class SkinSelectionItem : public MRVVerticalTableViewCell, public ButtonListener {
public:
    void Init(int inIndex, const ServerStatics::WorldStructureSkin& inSkinData, bool isSelected,
              bool isMissionMode, Ref<SkinSelection> inParent);
    // Only switches the images; bSelected stays as it is.
    void ClickItem(bool isOn);

    void OnButtonEvent(Ref<Button>) override;
    void Fields(FieldList& f) override;

private:
    Ref<SceneObject> OBJ_priceInfo;
    Ref<Image> IMG_skin, IMG_base_normal, IMG_base_selected, IMG_check, IMG_price_bg_normal,
        IMG_price_bg_selected;
    Ref<Label> TXT_price;
    int _index = 0;
    // Set in Init. While it is true, taps on the item do nothing.
    bool bSelected = false;
    Ref<SkinSelection> _parent;
};

/// The skins of a group.
class SkinChangeTableView : public MRVVerticalTableView {
public:
    void Reset(std::vector<ServerStatics::WorldStructureSkin> inSkinDataArr, int initIndex,
               bool isMissionMode, Ref<SkinSelection> inParent);

protected:
    void ResetCell(int inLine, int inPlace, MRVBaseTableViewCell& inCell) override;

private:
    std::vector<ServerStatics::WorldStructureSkin> _skinDataArr;
    // Place in _skinDataArr of the skin that is shown as chosen.
    int _initIndex = 0;
    bool _isMissionMode = false;
    Ref<SkinSelection> _parent;
};
