#pragma once
#include "crosspromo/popup/UIMono.h"

namespace CrossPromotion {
/// One of the other games in the popup: its name and picture, what to do there, and the reward.
class CellCrossPromotionInfo : public UIMono {
public:
    enum class IMG { banner, doing, confirm, reward_icon };
    enum class BTN { collider };
    enum class TXT { index, target_name, info, reward_label, reward_label_won, confirm_label };
    enum class Status { None, Doing, Done };
    using MaybeText = std::optional<std::string>;
    Image& Item(IMG inId) const { return *m_Img[size_t(inId)]; }
    Label& Item(TXT inId) const { return *m_Txt[size_t(inId)]; }

    virtual float width() const { return 185; }
    virtual float height() const { return 225; }
    virtual void SetInfo(int inIndex, std::string inBannerUrl, std::string inRewardIcon, MaybeText inInfoText,
                         MaybeText inRewardValue, MaybeText inButtonLabel, Status inStatus, int inDestAppId);
    /// Lets go of the pictures.
    virtual void Dispose();
    /// What shows a picture is hidden until that has come.
    void SetUrlImages();
    void OnButtonEvent(int inButtonId) override;
    void Reset() { index = FREE; }

    static constexpr int FREE = -1;
    int index = FREE;
    Callback<int> OnSelected;

protected:
    /// What both kinds of cells have, each at its own places in the lists.
    struct Elements {
        Image &banner, &confirm, &icon;
        Label &index, &name, &info, &reward, &unit;
    };
    virtual Elements Common() const;
    /// Gives whether the amount has a unit.
    bool SetTexts(int inIndex, int inDestAppId, const MaybeText& inInfoText, const MaybeText& inRewardValue);
    void ShowReward(bool inIsShown) const;

    static constexpr Vec2 ICON_HOME = {-38, 2};
    std::string _bannerUrl, _rewardIconUrl;

private:
    void OnPicture(const std::string& inUrl, const Asset<Texture>& inPicture);
};

/// The cell of the special offer, with its label and the time that is left.
class CellCrossPromotionInfoEvent : public CellCrossPromotionInfo {
public:
    enum class IMG { banner, doing, TimeBack, Event, confirm, reward_icon };
    enum class TXT {
        info,
        event_label,
        event_label_clock,
        reward_label,
        reward_label_won,
        index,
        target_name,
        bg_line
    };
    /// What an offer's `badge_label` means.
    enum class LabelStatus { Normal, Update, Events, FeverTime, PreOrder, MAX };
    Image& Item(IMG inId) const { return *m_Img[size_t(inId)]; }
    Label& Item(TXT inId) const { return *m_Txt[size_t(inId)]; }

    using CellCrossPromotionInfo::SetInfo;
    void SetInfo(int inIndex, std::string inBannerUrl, std::string inRewardIcon,
                 const std::string& inInfoText, MaybeText inRewardValue, int inBadgeLabel,
                 bool inIsProgressing, int inDestAppId);
    /// Starts the countdown.
    void SetEventData(Callback<> inOnTimerEnd, DateTime (*inGetUTCNow)(), DateTime inEndUTCTime);
    void Fields(FieldList& f) override;

private:
    Elements Common() const override;
    Routine Co_EventCounter(Callback<> inOnTimerEnd, DateTime (*inGetUTCNow)(), DateTime inEndUTCTime);

    std::vector<Asset<Sprite>> event_labels;
    RoutineHandle _counter;
};
} // namespace CrossPromotion
