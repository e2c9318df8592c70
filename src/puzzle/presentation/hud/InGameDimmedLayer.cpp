#include "puzzle/presentation/hud/InGameDimmedLayer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/motion/Tween.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/SortingLayerName.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/items/ItemRemoveAtInfo.h"
#include "puzzle/objects/PretzelObject.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameMissionUI.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/presentation/hud/WidgetLift.h"
#include "puzzle/removal/SpecialBlockCreator.h"
#include "puzzle/session/MissionBlockManager.h"

COMPONENT(InGameDimmedLayer);

namespace {
constexpr float FADE_TIME = 0.3f;

void SetDepth(Transform& outPlace, float inZ)
{
    outPlace.SetPosition({outPlace.Position().XY(), inZ});
}
} // namespace

void InGameDimmedLayer::OnCreate()
{
    GetComponent<SpriteRenderer>()->SetEnabled(false);
}

void InGameDimmedLayer::ShowClickBloopDimmedLayer()
{
    if (GameConfig::INGAME_MAP_EDITOR)
        return;
    Darken();
    AddBlocks();
    const InGameUI& hud = *LayerManager::It().InGameUI;
    AddCanvasTransform(hud.ItemRemoveAtInfo()->sceneObject());
    AddCanvasTransform(hud.MissionUI()->sceneObject());
}

void InGameDimmedLayer::ShowCleanerDimmedLayer(const std::vector<int>& inBlocks)
{
    Darken();
    Restore();
    AddBlocks(inBlocks);
}

void InGameDimmedLayer::Darken()
{
    constexpr float DARKNESS = 0.5f;
    LayerManager::It().EffectLayer->StopHint();
    GetComponent<SpriteRenderer>()->SetEnabled(true);
    TweenDimmedLayerAlpha(DARKNESS, FADE_TIME, {});
}

void InGameDimmedLayer::TweenDimmedLayerAlpha(float inEndValue, float inTime, Callback<> onEnd)
{
    SpriteRenderer& sheet = *GetComponent<SpriteRenderer>();
    Tween::KillAll(sheet);
    Tween::Fade(sheet, inEndValue, inTime).OnComplete(std::move(onEnd));
}

void InGameDimmedLayer::Close()
{
    const auto sheet = GetComponent<SpriteRenderer>();
    if (!sheet->IsEnabled() && _originZPos.empty())
        return;
    TweenDimmedLayerAlpha(0, FADE_TIME, {this, [=, this] {
                                             Restore();
                                             for (const auto& widget : std::exchange(_canvasTransforms, {}))
                                                 if (widget)
                                                     WidgetLift::Drop(*widget, SortingLayerName::UI);
                                             sheet->SetEnabled(false);
                                         }});
}

void InGameDimmedLayer::Restore()
{
    for (const auto& [lifted, depth] : std::exchange(_originZPos, {}))
        if (lifted)
            SetDepth(*lifted, depth);
}

// ---- Lifting

void InGameDimmedLayer::AddBlocks()
{
    for (int index = 0; index < CELL_COUNT; ++index)
        AddBlockAt(index, false);
}

void InGameDimmedLayer::AddBlocks(const std::vector<int>& inBlocks)
{
    for (int index : inBlocks)
        AddBlockAt(index, false);
}

bool InGameDimmedLayer::CheckDimmedableBlock(int inType)
{
    using namespace EBlockType;
    return inType != SPECIAL_RAINBOW && inType != SPECIAL_CLEANER && !EBlockTypeUtil::IsTriggerBlock(inType);
}

void InGameDimmedLayer::AddBlockAt(int inIndex, bool byForce)
{
    const Ref<Block> block = LayerManager::It().BlockLayer->GetBlockAt(inIndex);
    if (!block || !(byForce || CheckDimmedableBlock(block->Type)))
        return;
    if (const auto bunny = MissionBlockManager::It().GetBunnyAt(inIndex))
        AddTransform(bunny->transform());
    if (const auto pretzel = LayerManager::It().ObstacleLayer->GetPretzelObject(inIndex))
        AddTransform(pretzel->transform());
    AddTransform(block->transform(), block->Type == EBlockType::SPECIAL_CLEANER
                                         ? SpecialBlockCreator::CLEANER_POS_Z
                                         : block->transform().Position().z);
}

void InGameDimmedLayer::AddTransform(Transform& inTransform, float inZPos)
{
    constexpr float HEIGHT = 10, OLD_ORDER = 0.01f;
    if (std::ranges::any_of(_originZPos, [&](const auto& inEntry) { return inEntry.first == &inTransform; }))
        return;
    _originZPos.emplace_back(inTransform, inZPos);
    SetDepth(inTransform, inTransform.Position().z * OLD_ORDER + GetDimmedLayerZPos() - HEIGHT);
}

void InGameDimmedLayer::AddCanvasTransform(SceneObject& inWidget)
{
    WidgetLift::Lift(inWidget, SortingLayerName::UI, 1);
    _canvasTransforms.push_back(inWidget);
}
