#include "worldmap/counters/TopCounters.h"
#include "engine/motion/Animator.h"
#include "puzzle/session/InGameFlowManager.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "ui/MRVBitmapFont.h"
#include "ui/SoundManager.h"

COMPONENT(TopCoinUI);
COMPONENT(TopNormalJuiceUI);
COMPONENT(TopHeartUI);

using EKey = ServerModel::EEventListenerKey;

namespace {
constexpr const char* SWELL = "CustomGetHud";

/// The sheet of numbers has a "d" for the colon.
std::string ToClock(int inSeconds)
{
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
    const auto own = [] { return ServerModel::Instance().user_attr->cash; };
    SetCoinCount(own(), false);
    ServerModel::Instance().AddEventListener({this, [=, this](EKey) { SetCoinCount(own(), true); }},
                                             EKey::user_attr);
    Messages<MessageUpdateCount>().Add(this, [this](const MessageUpdateCount& inMessage) {
        SetCoinCount(inMessage.Count, inMessage.isPlayAnim);
        if (inMessage.isPlayAnim)
            Swell();
    });
}

void TopCoinUI::SetCoinCount(int inCount, bool inIsHeard)
{
    if (std::exchange(_coinCount, inCount) != inCount && inIsHeard && !InGameFlowManager::It().IsLastbloop())
        SoundManager::Instance().Play("UI_Immediately_Complete", "sfx_ui");
    ShowCount(inCount, COIN_FRAME);
}

// ---- Stars

void TopNormalJuiceUI::OnStart()
{
    const auto own = [] { return ServerModel::Instance().user_attr->star; };
    SetJuiceCount(own());
    ServerModel::Instance().AddEventListener({this, [=, this](EKey) { SetJuiceCount(own()); }},
                                             EKey::user_attr);
    Messages<MessageUpdateCount>().Add(this, [this](const MessageUpdateCount& inMessage) {
        SetJuiceCount(inMessage.Count);
        SoundManager::Instance().Play("Object_Star_Number", "sfx_ui");
        if (inMessage.isPlayAnim)
            Swell();
    });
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
    HeartSimulator::Instance().Changed.Add(this, &TopHeartUI::Refresh);
    ServerModel::Instance().AddEventListener({this, [this](EKey) { Refresh(); }}, EKey::item_set);
    Messages<MessageUpdateCount>().Add(this, &TopHeartUI::SetHeartCount);
    StartRoutine(Co_Refresh());
}

// The heart clock says nothing while hearts are full, and infinite ones run out all the same.
Routine TopHeartUI::Co_Refresh()
{
    for (;;) {
        Refresh();
        co_await Seconds{1};
    }
}

void TopHeartUI::Refresh()
{
    const HeartSimulator& clock = HeartSimulator::Instance();
    const bool isInfinite = InfinityHeartChecker::IsPlaying();
    const int left =
        isInfinite ? int(InfinityHeartChecker::GetLeftTime() / 1s) : clock.NextHeartRemainSeconds();
    _heartIcons[0]->SetActive(!isInfinite);
    _heartIcons[1]->SetActive(isInfinite);
    if (const int count = clock.HeartCount(); std::exchange(_clockCount, count) != count)
        _textHeartCount->SetText(std::to_string(count));
    if (std::exchange(_clockSeconds, left) != left || left == 0)
        _textLeftTime->SetText(left == 0 && !isInfinite ? "f" : ToClock(left));
}

void TopHeartUI::SetHeartCount(const MessageUpdateCount& inMessage)
{
    HeartSimulator::Instance().SetFakeValue(inMessage.fakeValue);
    _textHeartCount->SetText(Text::Format("{0:N0}", inMessage.Count));
    if (inMessage.Count >= HeartSimulator::Instance().maxHeartByTime() && !InfinityHeartChecker::IsPlaying())
        _textLeftTime->SetText("f");
    if (inMessage.isPlayAnim)
        _anim->Play(SWELL);
}
