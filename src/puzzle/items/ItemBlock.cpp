#include "puzzle/items/ItemBlock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/FlyingPath.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockFactory.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/BoardSize.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/presentation/effects/EffectLayer.h"

COMPONENT(CrabooBlock);
COMPONENT(SkunkBlock);

/// Beyond the right edge of the screen, however wide it is.
static float StartX()
{
    const float edge = Camera::Main()->ScreenToWorld({float(Screen::Width()), 0}).x;
    return std::max(float(GameConfig::RESOLUTION_WIDTH), edge) + GameConfig::BLOCK_WIDTH;
}

void ItemBlock::Play(int inIndex, Callback<> onSettled)
{
    Index = inIndex;
    _onSettled = std::move(onSettled);
    sceneObject().SetParent(LayerManager::It().EffectLayer->sceneObject(), EKeep::LOCAL);
    AnimateBlock(EBlockAnimationType::MOVE);
    Travel(Coordinate::ToBlockPosition(inIndex));
}

void ItemBlock::MoveComplete()
{
    LayerManager::It().BlockLayer->RemoveBlockAtWithoutAnimation(Index);
    AnimateBlock(EBlockAnimationType::SETTLE,
                 {this, [this] {
                      BlockLayer& layer = *LayerManager::It().BlockLayer;
                      layer.SetBlockAt(Index, this);
                      sceneObject().SetParent(layer.sceneObject(), EKeep::LOCAL);
                      transform().SetLocalPosition(BlockFactory::GetPosByIndex(Index));
                      std::exchange(_onSettled, {})();
                  }});
}

void ItemBlock::Clear()
{
    _onSettled = {};
    Block::Clear();
}

// From above: the lower the cell, the higher the leap.
void CrabooBlock::Travel(Vec2 inTo)
{
    const int row = Index / COLUMN_COUNT;
    const int rise = row == 0 ? 1 : row < 4 ? 3 : 5;
    const Vec2 start(StartX(), inTo.y + float(rise * GameConfig::BLOCK_HEIGHT));
    const Vec2 control(inTo.x + 2 * GameConfig::BLOCK_WIDTH, start.y);
    const auto fly = [=, this](float t) {
        const Vec2 place = FlyingPath::Bezier2(start, control, inTo, t);
        transform().SetLocalPosition(place);
        _shadow->transform().SetLocalPosition({0, inTo.y - place.y});
    };
    fly(0);
    _shadow->SetActive(true);
    Tween::Number(*this, 0, 1, BEZIER_TIME, {this, fly}).SetEase(EEase::LINEAR).OnComplete(this, [this] {
        _shadow->SetActive(false);
        MoveComplete();
    });
}

void CrabooBlock::Clear()
{
    Tween::KillAll(*this);
    _shadow->SetActive(false);
    ItemBlock::Clear();
}

// At about the same speed, whichever column it goes to.
void SkunkBlock::Travel(Vec2 inTo)
{
    const float seconds = 1.5f - 0.1f * float(Index % COLUMN_COUNT);
    transform().SetLocalPosition({StartX(), inTo.y});
    Tween::LocalMove(transform(), inTo, seconds)
        .SetEase(EEase::LINEAR)
        .OnComplete(this, &SkunkBlock::MoveComplete);
}
