#include "puzzle/presentation/combo/ComboGaugeBarHead.h"
#include "engine/interface/Image.h"
#include "puzzle/items/cleaner/CleanerKind.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include <numbers>

COMPONENT(ComboGaugeBarHead);

/// The ring closes: beyond the table it is as at its start.
static Vec2 CorrectionAt(int inTenth)
{
    constexpr Vec2 CORRECTIONS[] = {{0, 4},   {-1.5f, 1},  {0, -3},  {2.6f, -5}, {1.7f, -8.2f},
                                    {-1, -9}, {-5, -8.2f}, {-6, -5}, {-2, -3},   {0.8f, 1}};
    return CORRECTIONS[size_t(inTenth) < std::size(CORRECTIONS) ? inTenth : 0];
}

void ComboGaugeBarHead::Fields(FieldList& f)
{
    f("image", _image)("root", _rootTransform);
}

void ComboGaugeBarHead::Init()
{
    _image->SetSprite(InGameResourceManager::It().GetSprite(CleanerKind::Current().head));
}

void ComboGaugeBarHead::UpdatePosition(float inFillAmount)
{
    constexpr float RADIUS = 46;
    const float angle = inFillAmount * 2 * std::numbers::pi_v<float>;
    sceneObject().SetActive(true);
    transform().SetAngles({0, 0, inFillAmount * 360});
    transform().SetLocalPosition({-RADIUS * std::sin(angle), RADIUS * std::cos(angle)});
    AdjustPosition(inFillAmount);
}

void ComboGaugeBarHead::AdjustPosition(float inFillAmount)
{
    const float tenths = 10 * inFillAmount, before = std::floor(tenths);
    _rootTransform->transform().SetLocalPosition(
        Lerp(CorrectionAt(int(before)), CorrectionAt(int(std::ceil(tenths))), tenths - before));
}

float ComboGaugeBarHead::GetXPosAt(int inValue)
{
    return CorrectionAt(inValue).x;
}

float ComboGaugeBarHead::GetYPosAt(int inValue)
{
    return CorrectionAt(inValue).y;
}
