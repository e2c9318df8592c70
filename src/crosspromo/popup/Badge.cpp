/*
 * Shows the badge of a special offer, or just a speech bubble when there is none. SetInfo resets
 * the icon and the countdown, fills the elements, asks for the game's icon and starts the timer;
 * OnGameIcon and Co_Timer do the rest as the picture arrives and time passes.
 */
#include "crosspromo/popup/Badge.h"
#include "crosspromo/Manager.h"
#include "crosspromo/UrlImageLoader.h"
#include "crosspromo/Util.h"

namespace CrossPromotion {
COMPONENT(Badge);

void Badge::Fields(FieldList& f)
{
    UIMono::Fields(f);
    f("m_LabelSprite", m_LabelSprite);
}

void Badge::OnShow()
{
    StartRoutine(Co_ScaleAnimation());
    // The flag outlives hiding, so showing the badge again starts the countdown from the stored
    // end time.
    if (_timerUpdate)
        _timer = StartRoutine(Co_Timer());
}

void Badge::SetInfo(Callback<> inOnButtonClicked, Callback<> inOnTimerEnd,
                    const Static::SpecialOffer* inOffer)
{
    Dispose();
    OnButtonClicked = inOnButtonClicked;
    Show(Item(IMG::speechbubble), true);
    Show(Item(TXT::speech), true);
    Show(Item(IMG::text), inOffer);
    Show(Item(IMG::gameIcon), false);
    Item(TXT::speech).SetText(inOffer ? inOffer->speech_bubble : Manager::GetUIText("SPEECH_BUBBLE_NORMAL"));
    // An older countdown would otherwise go on and report an end for the offer that was replaced.
    _timer.Stop();
    _timerUpdate = inOffer && inOffer->timer == 1;
    Show(Item(IMG::time_bg), _timerUpdate);
    Show(Item(TXT::time), _timerUpdate);
    Show(Item(TXT::time_clock), _timerUpdate);
    if (!inOffer)
        return;

    const size_t label = size_t(inOffer->badge_label);
    // A negative badge_label became a huge size_t, so it fails this check like an index past the
    // list and gives no sprite.
    Item(IMG::text).SetSprite(label < m_LabelSprite.size() ? m_LabelSprite[label] : nullptr);
    Item(IMG::text).SetNativeSize();
    _gameIconUrl = inOffer->app_icon;
    if (!Util::IsNullOrEmpty(_gameIconUrl))
        UrlImageLoader::it().GetImage(_gameIconUrl, {this, &Badge::OnGameIcon});
    // The countdown starts last: when the time is up already, the host hears so at once, and may fill the
    // badge anew.
    OnTimerEnd = inOnTimerEnd;
    _end_UTC_Time = DateTime::Parse(inOffer->ended).value_or(DateTime());
    if (_timerUpdate)
        _timer = StartRoutine(Co_Timer());
}

void Badge::OnGameIcon(const std::string& inUrl, const Asset<Texture>& inPicture)
{
    // A late picture for an earlier offer no longer matches the URL and is dropped.
    if (!inPicture || inUrl != _gameIconUrl)
        return;
    Item(IMG::gameIcon).SetSprite(Sprite::Of(inPicture));
    Show(Item(IMG::gameIcon), true);
}

void Badge::OnButtonEvent(int inButtonId)
{
    if (BTN(inButtonId) == BTN::collider)
        OnButtonClicked();
}

void Badge::Dispose()
{
    _gameIconUrl.clear();
    Item(IMG::gameIcon).SetSprite(nullptr);
}

Routine Badge::Co_Timer()
{
    for (;;) {
        const TimeSpan left = _end_UTC_Time - TimeManager::GetUtcNow();
        ShowTimeLeft(left, Item(TXT::time), Item(TXT::time_clock));
        // Checked about once a second: 1.5, 0.5 and then -0.5 seconds left, which ends the loop.
        if (left < 0s)
            break;
        co_await Seconds{1};
    }
    // Cleared before the call, because the host may call SetInfo from it and set the flag for a
    // new offer.
    _timerUpdate = false;
    OnTimerEnd();
}

Routine Badge::Co_ScaleAnimation()
{
    // The scale goes 0, 1, 0, 1, ten seconds each, so the bubble starts out invisible.
    for (float scale = 0;; scale = 1 - scale) {
        Item(IMG::speechbubble).transform().SetLocalScale({scale, scale, 1});
        co_await Seconds{10};
    }
}
} // namespace CrossPromotion
