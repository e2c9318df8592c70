#include "social/TopCounters.h"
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

/// The sheet of numbers has a "c" for the comma and a "d" for the colon.
void ShowCount(MRVBitmapFont& outText, RectTransform& outFrame, int inCount, float inMargin, float inMinWidth)
{
    constexpr float HEIGHT = 54;
    outText.SetText(Text::Replace(Text::Format("{0:N0}", inCount), ",", "c"));
    outFrame.SetSize({std::max(outText.GetTextWidth() + inMargin, inMinWidth), HEIGHT});
}
std::string ToClock(int inSeconds)
{
    return Text::Format("{0:00}d{1:00}", inSeconds / 60, inSeconds % 60);
}
} // namespace

// ---- Cash ----------------------------------------------------------------------------------------------

void TopCoinUI::Fields(FieldList& f)
{
    CanvasDepthChanger::Fields(f);
    f("_txtCoinCount", _txtCoinCount)("_anim", _anim)("_parent", _parent);
}

void TopCoinUI::OnStart()
{
    const auto own = [] { return ServerModel::Instance().user_attr->cash; };
    SetCoinCount(own(), false);
    ServerModel::Instance().AddEventListener({this, [=, this](EKey) { SetCoinCount(own(), true); }},
                                             EKey::user_attr);
    Messages<MessageUpdateCount>().Add(this, [this](const MessageUpdateCount& inMessage) {
        SetCoinCount(inMessage.Count, inMessage.isPlayAnim);
        if (inMessage.isPlayAnim)
            _anim->Play(SWELL);
    });
}

void TopCoinUI::SetCoinCount(int inCount, bool inIsHeard)
{
    constexpr float MARGIN = 140, MIN_WIDTH = 180;
    if (std::exchange(_coinCount, inCount) != inCount && inIsHeard && !InGameFlowManager::It().IsLastbloop())
        SoundManager::Instance().Play("UI_Immediately_Complete", "sfx_ui");
    ShowCount(*_txtCoinCount, *_parent, inCount, MARGIN, MIN_WIDTH);
}

// ---- Stars ---------------------------------------------------------------------------------------------

void TopNormalJuiceUI::Fields(FieldList& f)
{
    CanvasDepthChanger::Fields(f);
    f("_txtJuiceCount", _txtJuiceCount)("_anim", _anim)("_parent", _parent);
}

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
            _anim->Play(SWELL);
    });
}

void TopNormalJuiceUI::SetJuiceCount(int inCount)
{
    constexpr float MARGIN = 100;
    ShowCount(*_txtJuiceCount, *_parent, inCount, MARGIN, 0);
}

// ---- Hearts --------------------------------------------------------------------------------------------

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
    _textHeartCount->SetText(std::to_string(clock.HeartCount()));
    _textLeftTime->SetText(left == 0 && !isInfinite ? "f" : ToClock(left));
}

void TopHeartUI::SetHeartCount(const MessageUpdateCount& inMessage)
{
    HeartSimulator::Instance().SetFakeValue(inMessage.fakeValue);
    _textHeartCount->SetText(Text::Format("{0:N0}", inMessage.Count));
    if (inMessage.isPlayAnim)
        _anim->Play(SWELL);
}
