#include "puzzle/presentation/combo/ComboEffector.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/presentation/combo/ComboCharacterEffect.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

void ComboEffector::Init()
{
    if (GameConfig::INGAME_MAP_EDITOR || GameConfig::GAME_MAIN_TESTER)
        return;
    const InGameUI& hud = *LayerManager::It().InGameUI;
    _isDisplaying = false;
    _brumEffect = hud.ComboBrumEffect();
    _tundoEffect = hud.ComboTundoEffect();
    _pokkasticEffect = hud.ComboPokksticEffect();
    for (const auto& effect : {_brumEffect, _tundoEffect, _pokkasticEffect})
        effect->sceneObject().SetActive(false);
}

void ComboEffector::Show(int inCount)
{
    // The count is 0 when the only block of a chain slid out of it before it fired.
    if (_isDisplaying || inCount <= 1 || !_brumEffect)
        return;
    _isDisplaying = true;
    const Callback<> onShown = {this, &ComboEffector::OnShowed};
    if (inCount == 2) {
        _brumEffect->Show(onShown);
        PlayBrumSound(true);
    } else if (inCount == 3) {
        _tundoEffect->Show(onShown);
        PlayTundoSound(true);
    } else {
        _brumEffect->Show({});
        _tundoEffect->Show({});
        _pokkasticEffect->Show(onShown);
        PlayBrumSound(false);
        PlayTundoSound(false);
        PlayPokkoSound();
    }
}

void ComboEffector::PlayBrumSound(bool isOnlyBrum)
{
    if (isOnlyBrum)
        StageSound::Play("Combo_Wow");
    PlayLater(0.5f, "Char_Brum_Laugh");
}

void ComboEffector::PlayTundoSound(bool isOnlyTundo)
{
    if (isOnlyTundo)
        StageSound::Play("Combo_Cool");
    PlayLater(0.7f, "Char_Tundo_Common");
}

void ComboEffector::PlayPokkoSound()
{
    StageSound::Play("Combo_Pokkastic");
}

void ComboEffector::PlayLater(float inSeconds, const char* inClip)
{
    StageRun::Later(inSeconds, {this, [=] { StageSound::Play(inClip); }});
}
