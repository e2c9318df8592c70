#pragma once
#include "foundation/helpers/Hashtable.h"
#include "worldmap/banners/UIBannerBase.h"

class Label;

/// What the banners have in common: a figure, and the time until their event ends.
class UIBannerCountdown : public UIBannerBase {
public:
    void UpdateBannerInfo() override;
    bool IsBannerDisable() const override { return remainTime < 0; }
    void Fields(FieldList& f) override;

protected:
    /// "idle1", and now and then "idle2", until `Loop`.
    void Idle();
    void Loop(std::string_view inAnimation);
    /// Unless the banners slide away, a popup is open or a finger is down.
    static void Open(const ComponentType& inPopup, Hashtable inParam = {});

    Ref<Figure> spine;
    Ref<Label> TXT_RemainTime;
    int remainTime = 0;
    /// For a banner without an event this lies long ago, so that the banner goes at once.
    DateTime _endTime;

private:
    void AnimationState_Complete(const std::string& inAnimation);
};

class UIBannerCollectWaffle : public UIBannerCountdown {
public:
    void StartBanner() override;
    void OnClickButton() override;
};

class UIBannerHotTimeRoulette : public UIBannerCountdown {
public:
    void StartBanner() override;
    void OnClickButton() override;
};

class UIBannerSpecialOffer : public UIBannerCountdown {
public:
    void StartBanner() override;
    void OnClickButton() override;
};
