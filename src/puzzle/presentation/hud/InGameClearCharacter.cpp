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
COMPONENT(InGameClearMiren);
COMPONENT(InGameClearPokko);
COMPONENT(InGameClearTundo);
COMPONENT(InGameClearBrumble);

static void PlayEntrance(Figure& outFigure, std::string_view inEntrance)
{
    outFigure.SetAnimation(inEntrance, false);
    outFigure.AddAnimation("idle1", true);
}

void InGameClearFriend::Fields(FieldList& f)
{
    f("figure", _figure);
}

// He waits out of view until his entrance has begun.
void InGameClearFriend::Enter(float inX)
{
    constexpr float OUT_OF_VIEW = 3000, DELAY = 0.1f;
    transform().SetLocalPosition({OUT_OF_VIEW, 0});
    sceneObject().SetActive(true);
    PlayEntrance(*_figure, "in");
    StageRun::Later(DELAY, {this, [=, this] { transform().SetLocalPosition({inX, 0}); }});
}

// ---- The sign

void InGameClearTundo::Fields(FieldList& f)
{
    InGameClearFriend::Fields(f);
    f("sign", _sign)("sign/count", _txtCount)("bill", _billImage);
}

void InGameClearTundo::DisplayClearScene()
{
    Enter(180);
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
    InGameClearFriend::Fields(f);
    f("coins", _billParticle);
}

void InGameClearBrumble::DisplayAppearingAnimation()
{
    constexpr float BILL_PARTICLE_APEAR_TIME = 0.4f;
    Enter(-130);

    StageRun::Later(BILL_PARTICLE_APEAR_TIME, {this, [this] {
                                                   _billParticle->SetActive(true);
                                                   StageSound::Play("Result_Bill");
                                               }});
}

// ---- All four

void InGameClearCharacter::Fields(FieldList& f)
{
    f("miren", _mirenSkeleton)("tundo", _tundoSkeleton)("pokko", _pokkoSkeleton)("brumble", _brumbleSkeleton);
}

void InGameClearCharacter::DisplayClearScene()
{
    PlayEntrance(*_mirenSkeleton, "in1");
    PlayEntrance(*_tundoSkeleton, "in1");
}

void InGameClearCharacter::DisplayCompleteScene()
{
    constexpr float DELAY_FOR_POKKO_IN = 0.5f;
    PlayEntrance(*_brumbleSkeleton, "in1");
    StageRun::Later(DELAY_FOR_POKKO_IN, {this, [this] { PlayEntrance(*_pokkoSkeleton, "in1"); }});
}
