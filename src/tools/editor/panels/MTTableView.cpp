/*
 * Gives an image a board sprite and scales it evenly until its longer side fills the wanted
 * square.
 */
#include "tools/editor/panels/MTTableView.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"

void ShowFitted(Image& outImage, std::string_view inSprite, float inSide)
{
    outImage.SetSprite(InGameResourceManager::It().GetSprite(inSprite));
    outImage.SetNativeSize();
    RectTransform& rect = outImage.sceneObject().rectTransform();
    // The lower bound of 1 prevents a division by zero. A sprite of 200 by 100 in a square of 50
    // gets the scale 0.25.
    rect.SetLocalScale(inSide / std::max({rect.Size().x, rect.Size().y, 1.f}));
}
