#pragma once
#include "crosspromo/data/Rows.h"
#include "crosspromo/popup/CellCrossPromotionInfo.h"
#include "engine/interface/ScrollView.h"

namespace CrossPromotion {
/// The maker's other games in a row, or on an upright screen in a column: the special offer, those that the
/// player likes, and the others. It is not on the popup stack: its host places
/// "Prefabs/CrossPromotion/PopupCrossPromotion", calls `SetInfo`, and hides it in `OnClose`.
class PopupCrossPromotion : public UIMono {
public:
    enum class IMG { bg, Cover_R, Cover_L, Cover_T, Cover_B };
    enum class BTN { help, close, helpClose };
    enum class TXT { help_label, label_top, label_bottom, help_install, help_mission, help_play };
    enum class RT { container };
    Image& Item(IMG inId) const { return *m_Img[size_t(inId)]; }
    Button& Item(BTN inId) const { return *m_Btn[size_t(inId)]; }
    Label& Item(TXT inId) const { return *m_Txt[size_t(inId)]; }
    RectTransform& Item(RT inId) const { return *m_Rt[size_t(inId)]; }

    void SetInfo();
    void OnButtonEvent(int inButtonId) override;
    void OnScrollEventForCover(Vec2 inScrollProgress);
    void OnCellSelected(int inIndex);
    void OnSpecialOfferRequestDone(bool inIsSuccess);
    static void GoToURL(const std::string& inUrl);
    static DateTime GetNow();
    void Dispose();
    void Fields(FieldList& f) override;

    /// As they stand in the list.
    const std::vector<Ref<CellCrossPromotionInfo>>& Cells() const { return _cellList; }
    Callback<> OnClose;

protected:
    void OnCreate() override;

private:
    void CreateSlots();
    void ChoosePromotions();
    void AddOfferCell();
    void AddCell(const Static::Xpromo& inPromo);
    void SetSlotPosition();
    void OnOfferSelected();
    void Close();
    void LeaveFor(int inAppId);

    Ref<ScrollView> m_ScrollRect;
    /// Each is the first cell of its kind, and the pattern of the others.
    Ref<CellCrossPromotionInfo> m_LayoutCell;
    Ref<CellCrossPromotionInfoEvent> m_LayoutCellEvent;
    /// Of the panel.
    Vec2 _wideSize, _uprightSize;

    std::vector<Ref<CellCrossPromotionInfo>> _cellList;
    std::vector<Static::Xpromo> _infoList;
    std::optional<Static::SpecialOffer> _spOffer;
    bool _isVerticalMode = false;
};
} // namespace CrossPromotion
