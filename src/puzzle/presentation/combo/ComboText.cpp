#include "puzzle/presentation/combo/ComboText.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/session/StageRun.h"
#include "ui/MRVBitmapFont.h"

COMPONENT(ComboText);

void ComboText::Fields(FieldList& f)
{
    f("count", _txtCount)("word", _txtCombo)("sign", _sign)("sparks", _particleObject);
}

void ComboText::DisplayCombo(Vec3 inPos, int inValue, InCallback onRisen)
{
    SceneObject& canvas = *LayerManager::It().EffectLayer->CanvasEffectLayer;
    sceneObject().SetParent(canvas, EKeep::LOCAL);
    sceneObject().SetActive(true);
    _particleObject->SetActive(true);
    SetCombo(inValue);
    SetScale(inValue);
    transform().SetPosition({inPos.XY(), -float(inValue)});
    // A canvas draws in the order of its children: higher numbers stay in front.
    for (size_t i = 0; i < canvas.ChildCount(); ++i)
        if (const auto other = canvas.Child(i).GetComponent<ComboText>(); other && other->_value > inValue) {
            sceneObject().SetSiblingIndex(i);
            break;
        }

    _sign->SetAlpha(0);
    Tween::Fade(*_sign, 1, TIME_FOR_FADE_IN);
    // Above the highest blocks there is no room for the whole way.
    constexpr float ROOM_FOR_DIGITS = 55;
    const Rect view = Camera::Main()->View();
    const float top = std::min(inPos.y + DEFAULT_MOVE_POS_DIFF + 5 * float(inValue),
                               view.y + view.height - ROOM_FOR_DIGITS);
    Tween::Move(transform(), {Tween::KEEP, top, Tween::KEEP}, 1)
        .SetEase(EEase::OUT_BACK)
        .OnComplete(this, [=, this] {
            FadeOut();
            onRisen(transform().Position());
        });
}

void ComboText::SetCombo(int inValue)
{
    _value = inValue;
    _txtCount->SetText(std::to_string(inValue));
    _txtCombo->SetText(ProjectExtensions::Locale("COMBO"));
}

void ComboText::SetScale(int inValue)
{
    transform().SetLocalScale(inValue == 1 ? 0.7f : inValue == 2 ? 0.85f : 1);
}

void ComboText::FadeOut()
{
    Tween::Fade(*_sign, 0, TIME_FOR_FADE_OUT);
    StageRun::Later(1, {this, [this] {
                            _particleObject->SetActive(false);
                            InGameObjectPoolManager::It().ComboEnergyFactory.PushComboText(this);
                        }});
}

void ComboText::OnHide()
{
    Tween::KillAll(transform());
    Tween::KillAll(*_sign);
}
