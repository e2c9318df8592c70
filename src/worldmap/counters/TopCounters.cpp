/*
 * Keeps the counters for cash, stars and hearts up to date. Cash and stars are read from the
 * server model when it reports a change, while messages can put another number on show, with a
 * swelling motion if they ask for it. Hearts follow the simulator's clock instead. Their time text
 * is shared by the wait for the next heart and the countdown of infinite hearts, and the running
 * countdown has precedence.
 */
#include "worldmap/counters/TopCounters.h"
#include "base/Log.h"
#include "engine/motion/Animator.h"
#include "puzzle/session/InGameFlowManager.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "ui/MRVBitmapFont.h"
#include "ui/sound/SoundManager.h"

COMPONENT(TopCoinUI);
COMPONENT(TopNormalJuiceUI);
COMPONENT(TopHeartUI);

using EKey = ServerModel::EEventListenerKey;

namespace {
constexpr const char* SWELL = "CustomGetHud";
/// The sheet of numbers has the word for it under this letter.
constexpr const char* FULL = "f";

/// The sheet of numbers has a "d" for the colon.
std::string ToClock(int inSeconds)
{
    // Minutes aren't split into hours: 125 seconds give "02d05", 3725 give "62d05".
    return Text::Format("{0:00}d{1:00}", inSeconds / 60, inSeconds % 60);
}
} // namespace

void TopCountUI::Fields(FieldList& f)
{
    CanvasDepthChanger::Fields(f);
    f("_txtCount", _txtCount)("_anim", _anim)("_parent", _parent);
}

void TopCountUI::ShowCount(int inCount, CountFrame inFrame)
{
    inFrame.Write(inCount, *_txtCount, *_parent);
}

void TopCountUI::Swell()
{
    _anim->Play(SWELL);
}

// ---- Cash

void TopCoinUI::OnStart()
{
    ServerModel::Instance().AddEventListener({this, &TopCoinUI::ReceiveEvent}, EKey::user_attr);
    Messages<MessageUpdateCount>().Add(this, [this](auto& inMessage) { SetCoinCount(inMessage); });
    // The first number is shown without a sound, and is remembered as the one to compare later
    // changes with.
    ShowCoins(ServerModel::Instance().user_attr->cash, false);
}

void TopCoinUI::ReceiveEvent(EKey inKey)
{
    if (inKey == EKey::user_attr)
        SetCoinCount();
}

void TopCoinUI::SetCoinCount()
{
    ShowCoins(ServerModel::Instance().user_attr->cash, true);
}

void TopCoinUI::SetCoinCount(const MessageUpdateCount& inMessage)
{
    // Shows the message's number, which needn't be the model's. The next user_attr event puts the
    // model's back.
    ShowCoins(inMessage.Count, inMessage.isPlayAnim);
    if (inMessage.isPlayAnim)
        Swell();
}

void TopCoinUI::ShowCoins(int inCount, bool inIsHeard)
{
    // The exchange stands first so that the new count is remembered even when no sound may play.
    // The same count twice in a row stays silent.
    if (std::exchange(_coinCount, inCount) != inCount && inIsHeard && !InGameFlowManager::It().IsLastbloop())
        SoundManager::Instance().Play("UI_Immediately_Complete", "sfx_ui");
    ShowCount(inCount, COIN_FRAME);
}

// ---- Stars

void TopNormalJuiceUI::OnStart()
{
    ServerModel::Instance().AddEventListener({this, &TopNormalJuiceUI::ReceiveEvent}, EKey::user_attr);
    Messages<MessageUpdateCount>().Add(this, [this](auto& inMessage) { SetJuiceCount(inMessage); });
    SetJuiceCount();
}

void TopNormalJuiceUI::ReceiveEvent(EKey inKey)
{
    if (inKey == EKey::user_attr)
        SetJuiceCount();
}

void TopNormalJuiceUI::SetJuiceCount()
{
    ShowCount(ServerModel::Instance().user_attr->star, STAR_FRAME);
}

void TopNormalJuiceUI::SetJuiceCount(const MessageUpdateCount& inMessage)
{
    ShowCount(inMessage.Count, STAR_FRAME);
    // No old count is kept for stars, so this sounds for every message, even with an unchanged
    // number.
    SoundManager::Instance().Play("Object_Star_Number", "sfx_ui");
    if (inMessage.isPlayAnim)
        Swell();
}

// ---- Hearts

void TopHeartUI::Fields(FieldList& f)
{
    CanvasDepthChanger::Fields(f);
    f("_textHeartCount", _textHeartCount)("_textLeftTime", _textLeftTime)("_anim", _anim);
    f("_heartIcons", _heartIcons);
}

void TopHeartUI::OnStart()
{
    HeartSimulator::Instance().Changed.Add(this, &TopHeartUI::OnClockChanged);
    ServerModel::Instance().AddEventListener({this, [this](EKey) { OnInfinityHeartCheckerCallback(); }},
                                             EKey::item_set);
    Messages<MessageUpdateCount>().Add(this, &TopHeartUI::SetHeartCount);
    // Fills in the texts now instead of waiting for the clock's first change.
    OnClockChanged();
}

// The timer has ended while the bar was switched off.
void TopHeartUI::OnShow()
{
    CanvasDepthChanger::OnShow();
    // Takes the countdown up again, or puts the normal icon and time back if the infinite hearts
    // have run out meanwhile.
    OnInfinityHeartCheckerCallback();
}

void TopHeartUI::OnClockChanged()
{
    const HeartSimulator& clock = HeartSimulator::Instance();
    // Compares with the clock's last count, not with the text. A number set by a message therefore
    // stays until the clock's own count changes.
    if (const int count = clock.HeartCount(); std::exchange(_clockCount, count) != count) {
        Log::Info(Text::Format("heart changed! {0}", count));
        ResetHeart(count);
    }
    if (const int left = clock.NextHeartRemainSeconds();
        std::exchange(_clockSeconds, left) != left && !_infinityHeartTimer.IsRunning())
        ShowNextHeart(left);
}

void TopHeartUI::ResetHeart(int inCount)
{
    _textHeartCount->SetText(std::to_string(inCount));
}

void TopHeartUI::ShowNextHeart(int inSeconds)
{
    // Exactly 0 means full; a negative rest is shown as "00d00".
    _textLeftTime->SetText(inSeconds == 0 ? FULL : ToClock(std::max(inSeconds, 0)));
}

void TopHeartUI::SetHeartCount(const MessageUpdateCount& inMessage)
{
    HeartSimulator& clock = HeartSimulator::Instance();
    clock.SetFakeValue(inMessage.fakeValue);
    _textHeartCount->SetText(Text::Format("{0:N0}", inMessage.Count));
    // Says full at once, without waiting for the clock: with a maximum of 5, a count of 5 or more
    // will do.
    if (inMessage.Count >= clock.maxHeartByTime() && !_infinityHeartTimer.IsRunning())
        _textLeftTime->SetText(FULL);
    if (inMessage.isPlayAnim)
        _anim->Play(SWELL);
}

// ---- Infinite hearts

void TopHeartUI::OnInfinityHeartCheckerCallback()
{
    // Stopping the old countdown first keeps two from writing to the same text. While the bar is
    // inactive none is started; OnShow makes up for it.
    _infinityHeartTimer.Stop();
    if (sceneObject().IsActive())
        _infinityHeartTimer = StartRoutine(Co_CountInfinityDown());
}

Routine TopHeartUI::Co_CountInfinityDown()
{
    // Looks again once a second, so the end may show up to about a second late. With no infinite
    // hearts the loop is skipped and only the normal state is restored.
    while (InfinityHeartChecker::IsPlaying()) {
        SetInfinityHeartIconEnable(true);
        SetInfinityHeartLeftTime(InfinityHeartChecker::GetLeftTime());
        co_await Seconds{1};
    }
    SetInfinityHeartIconEnable(false);
    // Written directly, since OnClockChanged leaves the text alone while this routine runs.
    ShowNextHeart(HeartSimulator::Instance().NextHeartRemainSeconds());
}

void TopHeartUI::SetInfinityHeartIconEnable(bool inIsOn)
{
    // Both icons are needed: the first for normal hearts, the second for infinite ones.
    if (_heartIcons.size() < 2)
        return;
    _heartIcons[0]->SetActive(!inIsOn);
    _heartIcons[1]->SetActive(inIsOn);
}

void TopHeartUI::SetInfinityHeartLeftTime(TimeSpan inLeft)
{
    // Fractions are dropped: 90.9 seconds left show as "01d30".
    _textLeftTime->SetText(ToClock(int(inLeft / 1s)));
}
