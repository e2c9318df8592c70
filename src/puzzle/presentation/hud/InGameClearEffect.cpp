#include "puzzle/presentation/hud/InGameClearEffect.h"
#include "engine/Template.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/LastbloopController.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameClearCharacter.h"
#include "puzzle/presentation/hud/InGameClearStar.h"
#include "puzzle/presentation/hud/InGameTopUI.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"
#include "server/client/model/ServerModel.h"

namespace {
InGameUI& Hud()
{
    return *LayerManager::It().InGameUI;
}

/// Without one, the second act follows at once, and the dark stays.
bool HasBonus()
{
    return !MissionManager::It().IsFirstStage();
}

template <class T> Ref<T> Make(const char* inName, const Ref<SceneObject>& inParent)
{
    return Template::Instantiate(std::string("Prefabs/Ingame/UI/ClearScene/") + inName, inParent)
        ->GetComponent<T>();
}
} // namespace

void InGameClearEffect::Init(int inPart)
{
    const EffectLayer& effects = *LayerManager::It().EffectLayer;
    switch (inPart) {
    case 0:
        _starObject = Make<InGameClearStar>("InGameClearStar", effects.CanvasEffectLayer);
        break;
    case 1:
        _tundoObject = Make<InGameClearTundo>("InGameClearTundo", effects.CanvasEffectLayerLB);
        break;
    case 2:
        _mirenObject = Make<InGameClearMiren>("InGameClearMiren", effects.CanvasEffectLayerLB);
        break;
    case 3:
        _pokkoObject = Make<InGameClearPokko>("InGameClearPokko", effects.CanvasEffectLayerBottom);
        break;
    case 4:
        _brumbleObject = Make<InGameClearBrumble>("InGameClearBrumble", effects.CanvasEffectLayerRB);
    }
}

void InGameClearEffect::Clear()
{
    SoundManager::Instance().StopClip("Result_Bill", "sfx_ui");
}

// ---- The first act

void InGameClearEffect::DisplayClearScene(Callback<> onDisplayed)
{
    _cashBefore = ServerModel::Instance().user_attr->cash;
    _starBefore = ServerModel::Instance().user_attr->star;
    SoundManager::Instance().StopClip("BGM_Ingame", "bgm");
    SoundManager::Instance().Play("BGM_StageClear", "bgm");
    StageSound::Play("Result_Clear");
    Hud().ShowDimmedImage(0.5f);
    _starObject->DisplayLevelClearScene();
    StageRun::Later(0.5f, {this, [this] { _tundoObject->DisplayClearScene(); }});
    StageRun::Later(1, {this, [=, this] {
                            StageSound::Play("Char_Miren_Happy");
                            _mirenObject->DisplayClearScene();
                            if (HasBonus())
                                StageRun::Later(0.3f, {this, [] { Hud().HideDimmedImage(0.5f); }});
                            StageRun::Later(0.5f, onDisplayed);
                        }});
}

void InGameClearEffect::DisplayGetCoinAnimation(int inIndex)
{
    if (inIndex >= 0)
        LayerManager::It().EffectLayer->DisplayLastBloopBonusBillFX(inIndex);
    _tundoObject->AddCoin(1);
}

int InGameClearEffect::GetCollectedCashCount() const
{
    return _tundoObject ? _tundoObject->GetCoinCount() : LastbloopController::DEFAULT_BONUS_COIN_COUNT;
}

// ---- The second act

void InGameClearEffect::DisplayCompleteScene(Callback<> onDisplayed)
{
    constexpr float DELAY_FOR_POKKO_IN = 1, DELAY_FOR_CLOSE = 5;
    _callback = std::move(onDisplayed);
    _isClosing = false;
    if (HasBonus())
        Hud().ShowDimmedImage(0.7f);
    StageRun::Later(0.1f, {this, [this] {
                               StageSound::Play("Char_Brum_Woohoo");
                               _brumbleObject->DisplayAppearingAnimation();
                           }});
    StageRun::Later(
        DELAY_FOR_POKKO_IN,
        {this, [this] {
             StageSound::Play("Char_Pokpok_Oooo");
             StageSound::Play("Result_Star_Appear");
             _pokkoObject->DisplayAppearingAnimation();
             _starObject->DisplayAppearingAnimation({this, &InGameClearEffect::CloseCompleteScene});
         }});
    StageRun::Later(DELAY_FOR_CLOSE, {this, &InGameClearEffect::CloseCompleteScene});
}

// The player's touch, or the end of his patience.
void InGameClearEffect::CloseCompleteScene()
{
    if (std::exchange(_isClosing, true))
        return;
    // The model has the reward already, if there was one: a stage that was won before brings nothing.
    const auto counters = Hud().TopUI();
    Hud().HideLeftUI(0.3f, 0.6f, 0.5f);
    Hud().ShowTopUI();
    counters->SetCashCount(_cashBefore);
    counters->SetStarCount(_starBefore);
    _starObject->DisplayDisappearAnimation();
    StageRun::Later(1, {this, &InGameClearEffect::FlyRewards});
}

void InGameClearEffect::FlyRewards()
{
    const auto counters = Hud().TopUI();
    StageSound::Play("Result_Star_Up");
    _tundoObject->DisplayChangeSign();
    _tundoObject->DisplayFlyBill(counters->GetCashIconPos());
    _starObject->DisplayFlyStar(counters->GetStarIconPos(), {this, &InGameClearEffect::CountUp});
}

void InGameClearEffect::CountUp()
{
    Hud().TopUI()->UpdateUI();
    StageRun::Later(1, {this, [this] {
                            SoundManager::Instance().StopClip("BGM_StageClear", "bgm");
                            _callback();
                        }});
}
