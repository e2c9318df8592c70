#include "puzzle/objects/DroneEffectHelper.h"
#include "base/Text.h"
#include "engine/draw/Painter.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/EBlockAnimationType.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/presentation/animation/BlockAniController.h"
#include "puzzle/presentation/animation/BlockPainter.h"
#include <numbers>

COMPONENT(DroneEffectHelper);
COMPONENT(DroneGauge);

void DroneEffectHelper::Fields(FieldList& f)
{
    f("picture", _bodyRenderer)("wanted", _wantedRenderer)("item", _dropItemRenderer)("gauge", _gaugeImage);
}

void DroneEffectHelper::Init(BlockAniController& inAniController, int inType)
{
    const int colour = inType - EBlockType::DRONE_START + EBlockType::NORMAL_BLOCK_START;
    _aniController = inAniController;
    BlockPainter::DrawSpriteByName(_bodyRenderer, Text::Format("FX1_drone{0}_body", colour));
    BlockPainter::DrawSpriteByName(_gaugeImage, Text::Format("FX1_drone{0}_gauge", colour));
    BlockPainter::Draw(_wantedRenderer, colour);
}

void DroneEffectHelper::Clear()
{
    Tween::KillAll(*_gaugeImage);
    _gaugeImage->SetFillAmount(0);
    _dropItemRenderer->SetSprite(nullptr);
}

void DroneEffectHelper::UpdateGauge(float inValue, Callback<bool> inCallback)
{
    _aniController->Animate(EBlockAnimationType::GAUGE);
    Tween::KillAll(*_gaugeImage);
    Tween::Fill(*_gaugeImage, inValue, TIME_TO_FILL_GAUGE).OnComplete(this, [=] {
        inCallback(inValue >= 1);
    });
}

void DroneEffectHelper::SetItem(int inBlockType)
{
    BlockPainter::DrawSpriteByName(_dropItemRenderer, Text::Format("blocks_{0}", inBlockType));
    if (const Asset<Sprite>& item = _dropItemRenderer->GetSprite()) {
        const float scale = DRONE_ITEM_SIZE / std::max(item->Size().x, item->Size().y);
        _dropItemRenderer->transform().SetLocalScale({scale, scale, 1});
    }
}

void DroneGauge::Draw(Painter& inPainter)
{
    constexpr uint32_t SLICES = 16;
    if (!GetSprite() || _fillAmount <= 0)
        return;
    const Rect &area = GetSprite()->Bounds(), &part = GetSprite()->Part();
    const auto corner = [&](Vec2 inFromMiddle) {
        const Vec2 at = inFromMiddle + Vec2{0.5f, 0.5f};
        return Vertex{{area.x + at.x * area.width, area.y + at.y * area.height},
                      {part.x + at.x * part.width, part.y + at.y * part.height},
                      Painter::Pack(GetColor())};
    };
    std::array<Vertex, SLICES + 2> fan = {corner({})};
    std::array<uint32_t, SLICES* 3> triangles = {};
    for (uint32_t i = 0; i <= SLICES; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * _fillAmount * float(i) / SLICES;
        fan[i + 1] = corner(Vec2{std::sin(angle), std::cos(angle)} / 2);
    }
    for (uint32_t i = 0; i < SLICES; ++i) {
        triangles[i * 3 + 1] = i + 1;
        triangles[i * 3 + 2] = i + 2;
    }
    inPainter.Triangles(transform().World(), fan, triangles, GetSprite()->GetTexture().Get());
}
