#include "puzzle/presentation/hud/InGameClearCharacter.h"
#include "engine/interface/CanvasPart.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "puzzle/items/LastbloopController.h"
#include "puzzle/presentation/hud/InGameClearFlyer.h"
#include "puzzle/presentation/hud/Punch.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

COMPONENT(InGameClearCharacter);
COMPONENT(InGameClearTundo);
COMPONENT(InGameClearBrumble);

void InGameClearCharacter::Fields(FieldList& f)
{
    f("figure", _figure)("mood", _mood);
}

void InGameClearCharacter::Appear()
{
    // Up from below the edge of the screen.
    constexpr float HIDDEN_Y = -280, SECONDS = 0.45f;
    sceneObject().SetActive(true);
    Transform& place = _figure->transform();
    place.SetLocalPosition({0, HIDDEN_Y});
    Tween::LocalMove(place, {}, SECONDS).SetEase(EEase::OUT_BACK);
    _figure->SetAnimation("cheer1", false);
    _figure->AddAnimation(_mood, true);
}

// ---- The sign

void InGameClearTundo::Fields(FieldList& f)
{
    InGameClearCharacter::Fields(f);
    f("sign", _sign)("sign/count", _txtCount)("bill", _billImage);
}

void InGameClearTundo::Appear()
{
    InGameClearCharacter::Appear();
    _coinCount = LastbloopController::DEFAULT_BONUS_COIN_COUNT;
    _txtCount->SetText(std::to_string(_coinCount));
    _sign->GetComponent<CanvasGroup>()->SetAlpha(1);
}

void InGameClearTundo::OnLateUpdate()
{
    _sign->transform().SetPosition(_figure->BonePosition("point_bone"));
}

void InGameClearTundo::AddCoin(int inCount)
{
    _coinCount += inCount;
    _txtCount->SetText(std::to_string(_coinCount));
    Punch(_txtCount->transform(), 0.2f);
}

void InGameClearTundo::DisplayChangeSign()
{
    _figure->SetAnimation("change1", false);
    _figure->AddAnimation("idle2", true);
    Tween::Fade(*_sign->GetComponent<CanvasGroup>(), 0, 0.5f);
}

void InGameClearTundo::DisplayFlyBill(Vec3 inTarget)
{
    _billImage->transform().SetPosition(_sign->transform().Position());
    _billImage->Fly(inTarget);
}

// ---- The rain of coins

void InGameClearBrumble::Fields(FieldList& f)
{
    InGameClearCharacter::Fields(f);
    f("coins", _billParticle);
}

void InGameClearBrumble::Appear()
{
    constexpr float BILL_PARTICLE_APEAR_TIME = 0.4f;
    InGameClearCharacter::Appear();
    StageRun::Later(BILL_PARTICLE_APEAR_TIME, {this, [this] {
                                                   _billParticle->SetActive(true);
                                                   StageSound::Play("Result_Bill");
                                               }});
}
