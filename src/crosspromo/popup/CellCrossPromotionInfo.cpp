/*
 * Fills a cell with texts, a banner and a reward icon, in a plain form and in one for special
 * offers with a countdown. Both SetInfo methods store the two URLs, set the texts through SetTexts
 * and end with SetUrlImages, which hides what waits for a picture until OnPicture brings it. The
 * stored URLs tell a wanted picture from a late one. For an offer, SetEventData has to come after
 * SetInfo, which stops the running counter.
 */
#include "crosspromo/popup/CellCrossPromotionInfo.h"
#include "crosspromo/Manager.h"
#include "crosspromo/UrlImageLoader.h"
#include "crosspromo/Util.h"

namespace CrossPromotion {
COMPONENT(CellCrossPromotionInfo);
COMPONENT(CellCrossPromotionInfoEvent);

namespace {
RectTransform& RectOf(const Component& inElement)
{
    return inElement.sceneObject().rectTransform();
}

void SetWidth(const Component& inElement, float inWidth)
{
    RectOf(inElement).SetSize({inWidth, RectOf(inElement).Size().y});
}
} // namespace

void CellCrossPromotionInfo::SetInfo(int inIndex, std::string inBannerUrl, std::string inRewardIcon,
                                     MaybeText inInfoText, MaybeText inRewardValue, MaybeText inButtonLabel,
                                     Status inStatus, int inDestAppId)
{
    _bannerUrl = std::move(inBannerUrl);
    _rewardIconUrl = std::move(inRewardIcon);
    if (inButtonLabel)
        Item(TXT::confirm_label).SetText(*inButtonLabel);
    const Elements elements = Common();
    // True means that the unit label is shown. Icon and reward were centered without it, so both
    // move left by half its width, 10 for a unit 20 wide, and the unit starts where the reward's
    // text ends.
    if (SetTexts(inIndex, inDestAppId, inInfoText, inRewardValue)) {
        for (RectTransform* rect : {&RectOf(elements.icon), &RectOf(elements.reward)})
            rect->SetAnchoredPosition(rect->AnchoredPosition() - Vec2{elements.unit.PreferredWidth() / 2, 0});
        RectOf(elements.unit)
            .SetAnchoredPosition(
                {RectOf(elements.reward).AnchoredPosition().x + elements.reward.PreferredWidth(), 0});
    }
    const bool isDone = inStatus == Status::Done;
    // A finished cell shows no reward. With its URL cleared, SetUrlImages asks for no icon, and
    // one still on its way can't bring the reward back.
    if (isDone) {
        ShowReward(false);
        Show(elements.unit, false);
        _rewardIconUrl.clear();
    }
    // Has to follow ShowReward(false), which hides the confirm image too.
    Show(elements.confirm, isDone);
    Show(Item(TXT::confirm_label), isDone);
    Show(Item(IMG::doing), inStatus == Status::Doing);
    SetUrlImages();
}

CellCrossPromotionInfo::Elements CellCrossPromotionInfo::Common() const
{
    // The list is positional: it must keep the order of the members of Elements.
    return {Item(IMG::banner),      Item(IMG::confirm), Item(IMG::reward_icon),  Item(TXT::index),
            Item(TXT::target_name), Item(TXT::info),    Item(TXT::reward_label), Item(TXT::reward_label_won)};
}

bool CellCrossPromotionInfo::SetTexts(int inIndex, int inDestAppId, const MaybeText& inInfoText,
                                      const MaybeText& inRewardValue)
{
    const Elements elements = Common();
    index = inIndex;
    // The index counts from 0 but is shown from 1, so 0 reads "01".
    elements.index.SetText(Text::Format("{0:00}", index + 1));
    elements.name.SetText(Manager::GetDestAppName(inDestAppId));
    SetWidth(elements.name, elements.name.PreferredWidth() + 12);
    elements.info.SetText(inInfoText.value_or(""));
    Show(elements.info, inInfoText.has_value());
    elements.reward.SetText(inRewardValue.value_or(""));
    Show(elements.reward, inRewardValue.has_value());
    // Comes after the reward's text is set, because the layout measures that text.
    Util::FitIconTextPositionX(&elements.icon, &elements.reward, 0, 10);

    // Hidden first, since a reused cell may still show the unit of its last reward.
    Show(elements.unit, false);
    for (const char* key : {"XP_MILLION", "XP_HUNDRED_MILLION"})
        if (const std::string unit = Manager::GetUIText(key);
            inRewardValue && inRewardValue->find(unit) != unit.npos) {
            elements.unit.SetText(unit);
            Show(elements.unit, true);
            return true;
        }
    return false;
}

void CellCrossPromotionInfo::SetUrlImages()
{
    // A missing URL leaves the elements as they are. Otherwise they are hidden before the request,
    // so that a picture arriving during the call would stay visible.
    if (!Util::IsNullOrEmpty(_rewardIconUrl)) {
        ShowReward(false);
        UrlImageLoader::it().GetImage(_rewardIconUrl, {this, &CellCrossPromotionInfo::OnPicture});
    }
    if (!Util::IsNullOrEmpty(_bannerUrl)) {
        Show(Common().banner, false);
        UrlImageLoader::it().GetImage(_bannerUrl, {this, &CellCrossPromotionInfo::OnPicture});
    }
}

void CellCrossPromotionInfo::OnPicture(const std::string& inUrl, const Asset<Texture>& inPicture)
{
    // Icon and banner are checked separately, as one URL may serve for both. A failed load matches
    // neither and leaves the elements hidden.
    if (inPicture && inUrl == _rewardIconUrl) {
        Common().icon.SetSprite(Sprite::Of(inPicture));
        ShowReward(true);
    }
    if (inPicture && inUrl == _bannerUrl) {
        Common().banner.SetSprite(Sprite::Of(inPicture));
        Show(Common().banner, true);
    }
}

void CellCrossPromotionInfo::ShowReward(bool inIsShown) const
{
    Show(Common().icon, inIsShown);
    Show(Common().confirm, inIsShown);
    Show(Common().reward, inIsShown);
}

void CellCrossPromotionInfo::OnButtonEvent(int inButtonId)
{
    if (BTN(inButtonId) == BTN::collider)
        OnSelected(index);
}

void CellCrossPromotionInfo::Dispose()
{
    // SetTexts and the shift for the unit have moved the icon, so it goes back to its home before
    // the next use.
    RectOf(Common().icon).SetAnchoredPosition(ICON_HOME);
    Common().icon.SetSprite(nullptr);
    Common().banner.SetSprite(nullptr);
    _bannerUrl = _rewardIconUrl = "";
}

// ---- The special offer

void CellCrossPromotionInfoEvent::Fields(FieldList& f)
{
    UIMono::Fields(f);
    f("event_labels", event_labels);
}

CellCrossPromotionInfo::Elements CellCrossPromotionInfoEvent::Common() const
{
    return {Item(IMG::banner),      Item(IMG::confirm), Item(IMG::reward_icon),  Item(TXT::index),
            Item(TXT::target_name), Item(TXT::info),    Item(TXT::reward_label), Item(TXT::reward_label_won)};
}

void CellCrossPromotionInfoEvent::SetInfo(int inIndex, std::string inBannerUrl, std::string inRewardIcon,
                                          const std::string& inInfoText, MaybeText inRewardValue,
                                          int inBadgeLabel, bool inIsProgressing, int inDestAppId)
{
    Image& label = Item(IMG::Event);
    // A label outside the list, a negative one included, gives no sprite, and the image is then
    // hidden.
    label.SetSprite(size_t(inBadgeLabel) < event_labels.size() ? event_labels[inBadgeLabel] : nullptr);
    Show(label, bool(label.GetSprite()));
    label.SetNativeSize();
    _bannerUrl = std::move(inBannerUrl);
    _rewardIconUrl = std::move(inRewardIcon);
    Show(Item(IMG::doing), inIsProgressing);
    // An empty or "null" text becomes none, so that SetTexts hides the info label. When a unit is
    // shown, the icon goes 8 to the left of its home instead of staying where SetTexts put it.
    if (SetTexts(inIndex, inDestAppId, Util::IsNullOrEmpty(inInfoText) ? MaybeText() : inInfoText,
                 inRewardValue))
        RectOf(Item(IMG::reward_icon)).SetAnchoredPosition(ICON_HOME - Vec2{8, 0});

    // Undoes what an earlier countdown left behind: the back is 94 wide without one and 224 with
    // one.
    _counter.Stop();
    SetWidth(Item(IMG::TimeBack), 94);
    for (const TXT text : {TXT::event_label, TXT::event_label_clock, TXT::bg_line})
        Show(Item(text), false);
    // Needed besides SetUrlImages, which skips missing URLs: a reused cell would keep its old
    // pictures visible.
    ShowReward(false);
    Show(Item(IMG::banner), false);
    SetUrlImages();
}

void CellCrossPromotionInfoEvent::SetEventData(Callback<> inOnTimerEnd, DateTime (*inGetUTCNow)(),
                                               DateTime inEndUTCTime)
{
    _counter = StartRoutine(Co_EventCounter(inOnTimerEnd, inGetUTCNow, inEndUTCTime));
}

Routine CellCrossPromotionInfoEvent::Co_EventCounter(Callback<> inOnTimerEnd, DateTime (*inGetUTCNow)(),
                                                     DateTime inEndUTCTime)
{
    Show(Item(IMG::TimeBack), true);
    Show(Item(TXT::bg_line), true);
    SetWidth(Item(IMG::TimeBack), 224);
    for (;;) {
        const TimeSpan left = inEndUTCTime - inGetUTCNow();
        ShowTimeLeft(left, Item(TXT::event_label), Item(TXT::event_label_clock));
        // An end that is already past is shown once and reported without a wait; at exactly zero
        // the loop goes on for one more second.
        if (left < 0s)
            break;
        co_await Seconds{1};
    }
    inOnTimerEnd();
}
} // namespace CrossPromotion
