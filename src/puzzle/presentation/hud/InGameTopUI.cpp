#include "puzzle/presentation/hud/InGameTopUI.h"
#include "engine/motion/Animator.h"
#include "puzzle/presentation/hud/Punch.h"
#include "puzzle/session/StageSound.h"
#include "server/client/model/ServerModel.h"
#include "ui/CountFrame.h"
#include "ui/MRVBitmapFont.h"

COMPONENT(InGameTopCountUI);
COMPONENT(InGameTopUI);

void InGameTopCountUI::Fields(FieldList& f)
{
    f("stars", _countsStars)("frame/number", _txtCount)("frame", _parent)("icon", _icon);
}

int InGameTopCountUI::OwnedCount() const
{
    const auto& owned = *ServerModel::Instance().user_attr;
    return _countsStars ? owned.star : owned.cash;
}

void InGameTopCountUI::SetCount(int inCount)
{
    _count = inCount;
    ShowCount(inCount);
}

void InGameTopCountUI::ShowCount(int inCount)
{
    (_countsStars ? STAR_FRAME : COIN_FRAME).Write(inCount, *_txtCount, _parent->rectTransform());
}

void InGameTopCountUI::UpdateCount()
{
    const int owned = OwnedCount();
    if (owned == _count)
        return;
    GetComponent<Animator>()->Play("CustomGetHud");
    StartRoutine(Co_UpdateText(_count, owned));
}

// One by one, so that the eye can follow; a great reward in larger steps, because the scene ends soon.
Routine InGameTopCountUI::Co_UpdateText(int inCurrentCount, int inDstCount)
{
    constexpr int MOST_FRAMES = 50;
    const int step = 1 + (inDstCount - inCurrentCount) / MOST_FRAMES;
    for (int shown = inCurrentCount; shown < inDstCount; shown += step) {
        ShowCount(shown);
        co_await NextFrame{};
    }
    ShowCount(inDstCount);
    Punch(_txtCount->transform(), 0.25f);
}

void InGameTopUI::Show()
{
    constexpr float HIDDEN_Y = 100, SHOW_TIME = 0.5f;
    RectTransform& bar = sceneObject().rectTransform();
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
