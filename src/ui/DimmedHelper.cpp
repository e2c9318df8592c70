/*
 * Showing and hiding both kill the tweens on the image first, so that an unfinished fade cannot
 * raise the alpha again after hiding.
 */
#include "ui/DimmedHelper.h"
#include "engine/motion/Tween.h"

COMPONENT(DimmedHelper);

void DimmedHelper::SetVisible(bool inVisible)
{
    _dimmedImage->SetEnabled(inVisible);
    if (inVisible)
        return Show();
    Tween::KillAll(*_dimmedImage);
    _dimmedImage->SetAlpha(0);
}

void DimmedHelper::Show()
{
    Tween::KillAll(*_dimmedImage);
    _dimmedImage->SetAlpha(0);
    Tween::Fade(*_dimmedImage, 0.6f, 1).SetEase(EEase::LINEAR);
}
