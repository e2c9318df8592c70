#pragma once
#include "payment/CashTreeStatus.h"
#include "worldmap/banners/EventBanners.h"

/// Offers the cash tree, or says whether today's cash still hangs on it. Only the world map takes it away.
class UIBannerCashTree : public UIBannerCountdown {
public:
    using MessageUpdateStatus = CashTreeStatus::MessageChanged;

    void StartBanner() override;
    bool IsBannerDisable() const override { return false; }
    void OnClickButton() override;
    void UpdateStatus();
    void Fields(FieldList& f) override;

private:
    Ref<SceneObject> TXT_CashTree, TXT_Used, _talkBubbleAnimator;
    Ref<Label> TXT_TalkBubble;
};
