#include "puzzle/presentation/combo/ComboCharacterEffect.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/helpers/ProjectExtensions.h"

COMPONENT(ComboCharacterEffect);

void ComboCharacterEffect::Fields(FieldList& f)
{
    f("figure", _skeleton)("banner", _textSkeleton)("rays", _bubbleSkeleton)("label", _txtWord)("says",
                                                                                                _word);
}

void ComboCharacterEffect::Show(Callback<> onShown)
{
    _displayCount = 0;
    _callback = std::move(onShown);
    sceneObject().SetActive(true);
    _txtWord->SetText(ProjectExtensions::Locale(_word));
    _skeleton->Reset();
    for (const auto& figure : {_skeleton, _textSkeleton}) {
        if (!figure)
            continue;
        figure->Completed.Add(this, &ComboCharacterEffect::OnAnimationComplete);
        figure->SetAnimation(LABEL_NAME_SHOW, false);
        ++_displayCount;
    }
    if (_bubbleSkeleton)
        _bubbleSkeleton->SetAnimation(LABEL_NAME_SHOW, true);
}

void ComboCharacterEffect::OnAnimationComplete(const std::string& inAnimation)
{
    if (inAnimation != LABEL_NAME_SHOW || --_displayCount > 0)
        return;
    sceneObject().SetActive(false);
    _callback();
}

void ComboCharacterEffect::Hide()
{
    _skeleton->SetAnimation(LABEL_NAME_HIDE, false);
}
