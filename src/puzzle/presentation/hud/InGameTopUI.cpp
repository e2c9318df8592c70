/*
 * Shows coins and stars and counts them up to what the ServerModel says the player owns. SetCount
 * must first store the amount to start from; UpdateUI then compares that with the owned amount and
 * starts a routine for each counter that differs. The two subclasses supply only the amount and
 * the frame.
 */
#include "puzzle/presentation/hud/InGameTopUI.h"
#include "engine/motion/Animator.h"
#include "puzzle/presentation/hud/Punch.h"
#include "puzzle/session/StageSound.h"
#include "server/client/model/ServerModel.h"
#include "ui/CountFrame.h"
#include "ui/MRVBitmapFont.h"

COMPONENT(InGameTopCashUI);
COMPONENT(InGameTopStarUI);
COMPONENT(InGameTopUI);

void InGameTopCountUI::Fields(FieldList& f)
{
    f("frame/number", _txtCount)("frame", _parent)("icon", _icon);
}

void InGameTopCountUI::SetCount(int inCount)
{
    // With -1 the counter starts at the owned amount, so an UpdateCount finds nothing to do until
    // that changes.
    _count = inCount < 0 ? OwnedCount() : inCount;
    ShowCount(_count);
}

void InGameTopCountUI::ShowCount(int inCount)
{
    Frame().Write(inCount, *_txtCount, _parent->rectTransform());
}

void InGameTopCountUI::UpdateCount()
{
    const int owned = OwnedCount();
    if (owned == _count)
        return;
    GetComponent<Animator>()->Play("CustomGetHud");
    StartRoutine(Co_UpdateText(_count, owned));
}

// One a frame, so that the eye can follow.
Routine InGameTopCountUI::Co_UpdateText(int inCurrentCount, int inDstCount)
{
    // Raised before it is shown, so from 5 to 8 the frames show 6, 7 and 8. A gain of 100 takes
    // 100 frames.
    for (int shown = inCurrentCount; shown < inDstCount;) {
        ShowCount(++shown);
        co_await NextFrame{};
    }
    Punch(_txtCount->transform(), 0.25f);
}

int InGameTopCashUI::OwnedCount() const
{
    return ServerModel::Instance().user_attr->cash;
}

const CountFrame& InGameTopCashUI::Frame() const
{
    return COIN_FRAME;
}

int InGameTopStarUI::OwnedCount() const
{
    return ServerModel::Instance().user_attr->star;
}

const CountFrame& InGameTopStarUI::Frame() const
{
    return STAR_FRAME;
}

void InGameTopUI::Show()
{
    constexpr float HIDDEN_Y = 100, SHOW_TIME = 0.5f;
    RectTransform& bar = sceneObject().rectTransform();
    // Lifted before it is activated, so the bar isn't seen at its resting place first.
    bar.SetAnchoredPosition({bar.AnchoredPosition().x, HIDDEN_Y});
    Tween::AnchoredMove(bar, {Tween::KEEP, 0}, SHOW_TIME).SetEase(EEase::OUT_BACK);
    sceneObject().SetActive(true);
}

void InGameTopUI::UpdateUI()
{
    StageSound::Play("Result_Gauge");
    _cashUI->UpdateCount();
    _starUI->UpdateCount();
}
