/*
 * Plays what an item looks like as a chain of callbacks: a cutscene on its first use, then either
 * the axe's stroke or the flight of new blocks onto the board. Each step starts the next when it
 * has ended, and one that finds nothing to show calls on at once, so that the stage doesn't wait
 * for ever. The introduced items and the axe are kept for the life of the effector, so a new one
 * introduces the items again.
 */
#include "puzzle/items/InGameItemEffector.h"
#include "base/Lists.h"
#include "engine/Template.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Tween.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/ItemBlock.h"
#include "puzzle/items/cleaner/CleanerGaugeUI.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/presentation/effects/BlockEffector.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/presentation/hud/InGameDimmedLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

using namespace GameEnums::EItemType;

namespace {
constexpr const char* AXE = "Prefabs/Effects/InGame/Blocks/FX1_itemax1/FX1_itemax1";

// Each item passed to ShowCutScene needs a row here, since the result of the search is used
// without a test for the end.
constexpr struct {
    int item;
    const char *path, *motion;
} CUT_SCENES[] = {
    {INGAME_AX, "Prefabs/Effects/InGame/Blocks/FX1_itemax1/FX1_itemax1_cutscene", "axe"},
    {INGAME_CRABOO, "Prefabs/Effects/InGame/Blocks/FX1_itemcrap1/FX1_itemcrap1_cutscene", "craboo"},
    {INGAME_SKUNK, "Prefabs/Effects/InGame/Blocks/FX1_itemskunk1/FX1_itemskunk1_cutscene", "skunk"},
    {INGAME_RED_CLEANER, "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_itemcleaner1_cutscene",
     "cleaner"},
};
} // namespace

InGameItemEffector::~InGameItemEffector()
{
    // The axe was instantiated under the effect layer, so it is destroyed here explicitly along
    // with its effector.
    if (_axe)
        _axe->sceneObject().Destroy();
}

void InGameItemEffector::ShowCutScene(int inItemId, Callback<> onShown)
{
    if (Lists::Has(_introducedItems, inItemId) || (GameConfig::INGAME_MAP_EDITOR && inItemId != INGAME_AX))
        return onShown();
    // Noted before the scene is loaded, so an item whose scene can't be made isn't tried again.
    _introducedItems.push_back(inItemId);
    const auto scene =
        std::ranges::find(CUT_SCENES, inItemId, [](const auto& inScene) { return inScene.item; });
    const auto object = Template::Instantiate(scene->path, LayerManager::It().EffectLayer->CanvasEffectLayer);
    if (!object)
        return onShown();
    object->GetComponent<AnimationObject>()->Play(scene->motion, {this, [=] {
                                                                      object->Destroy();
                                                                      onShown();
                                                                  }});
}

// ---- The axe

void InGameItemEffector::DisplayClickBloop(int inIndex, Callback<> onHit)
{
    // The dimmed layer stays up during the cutscene and closes just before the stroke. When the
    // axe is already introduced, both happen at once.
    ShowCutScene(INGAME_AX, {this, [=, this] {
                                 LayerManager::It().InGameUI->InGameDimmedLayer()->Close();
                                 Strike(inIndex, onHit);
                             }});
}

void InGameItemEffector::Strike(int inIndex, Callback<> onHit)
{
    constexpr float HIT_TIME = 0.1f, REST_TIME = 0.8f;
    if (!_axe)
        if (const auto object = Template::Instantiate(AXE, LayerManager::It().EffectLayer->sceneObject()))
            _axe = object->GetComponent<AnimationObject>();
    if (!_axe)
        return onHit();
    _axe->transform().SetLocalPosition(Coordinate::ToBlockPosition(inIndex) +
                                       Vec2(GameConfig::BLOCK_WIDTH, 0));
    _axe->Play("hit1");
    StageSound::Play("Item_Axe_Throw");
    // Both delays count from the start of the stroke: the hit comes at 0.1 and the axe stops at
    // 0.8, which is 0.7 after onHit.
    StageRun::Later(HIT_TIME, {this, [=] {
                                   Tween::PunchPosition(Camera::Main()->transform(), {0, 5, 0}, 0.5f);
                                   LayerManager::It().BlockLayer->Effector().DisplayTensionAround(inIndex);
                                   onHit();
                               }});
    StageRun::Later(REST_TIME, {this, [this] { _axe->Stop(true); }});
}

bool InGameItemEffector::IsAxItemActive() const
{
    // onHit comes before the axe has stopped, so InGameItemManager asks this besides its own flag,
    // which falls at the hit.
    return _axe && _axe->sceneObject().IsActive();
}

// ---- Chosen before the stage

void InGameItemEffector::DisplayPassiveItem(int inItemId, Callback<> onLanded)
{
    const Callback<> land = {this, [=, this] { Land(inItemId, onLanded); }};
    const Callback<> turnRed = {
        this,
        [=] { LayerManager::It().InGameUI->CleanerGaugeUI()->DisplayChangeToRedCleanerAnimation(land); }};
    // The red cleaner has a step more than the others: its gauge turns red after the cutscene, and
    // then it lands.
    ShowCutScene(inItemId, inItemId == INGAME_RED_CLEANER ? turnRed : land);
}

// Both crabs come at the same time.
void InGameItemEffector::Land(int inItemId, Callback<> onLanded)
{
    const bool isCraboo = inItemId == INGAME_CRABOO;
    std::vector<int> targets;
    // The cells found so far are passed as exclusions, so that the second crab gets another cell
    // than the first. With one free cell a single crab comes.
    for (int count = isCraboo ? 2 : 1; count > 0; --count)
        if (const int index = InGameItemManager::GetPassiveItemTarget(inItemId, targets); index >= 0)
            targets.push_back(index);
    if (targets.empty())
        return onLanded();
    if (inItemId == INGAME_RED_CLEANER)
        return LayerManager::It().InGameUI->FlyCleaner(targets[0], onLanded);
    if (!isCraboo)
        StageSound::Play("Item_Skunk_Appear");
    // Set to the full number before the first block plays; counted up one by one, a block that
    // settles at once would report the end too early. Two crabs count 2, 1, 0, and the last calls
    // onLanded.
    _comingCount = int(targets.size());
    const Callback<> onSettled = {this, [=, this] {
                                      if (--_comingCount == 0)
                                          onLanded();
                                  }};
    for (int index : targets)
        InGameObjectPoolManager::It()
            .GetBlockAt(index, InGameItemManager::GetBlockTypeByItemId(inItemId))
            .As<ItemBlock>()
            ->Play(index, onSettled);
}
