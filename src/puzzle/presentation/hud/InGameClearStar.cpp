#include "puzzle/presentation/hud/InGameClearStar.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/presentation/hud/InGameClearFlyer.h"

COMPONENT(InGameClearStar);

void InGameClearStar::Fields(FieldList& f)
{
    f("show", _starObject)("show/text/label", _text)("star", _starImage);
}

void InGameClearStar::Play(std::string_view inState)
{
    sceneObject().SetActive(true);
    _starObject->Play(inState);
}

void InGameClearStar::DisplayLevelClearScene()
{
    _text->SetText(ProjectExtensions::Locale("STAGE_CLEARED"));
    Play("UI_InGameClear_text_1");
}

void InGameClearStar::DisplayAppearingAnimation(Callback<> onTouched)
{
    _onTouched = std::move(onTouched);
    Play("UI_InGameClear_create_1");
}

void InGameClearStar::DisplayFlyStar(Vec3 inTarget, Callback<> onArrived)
{
    _starObject->sceneObject().SetActive(false);
    _starImage->Fly(inTarget, std::move(onArrived));
}
