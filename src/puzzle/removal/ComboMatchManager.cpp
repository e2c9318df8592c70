#include "puzzle/removal/ComboMatchManager.h"
#include "base/Lists.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/items/cleaner/CleanerEnergyManager.h"
#include "puzzle/presentation/combo/ComboText.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/StageRun.h"

ComboMatchManager& ComboMatchManager::It()
{
    static ComboMatchManager manager;
    return manager;
}

// What a pretzel protects or what has fired already would never leave the chain again.
static bool WillFire(const Ref<Block>& inBlock)
{
    return inBlock && inBlock->IsSpecialBlock() && !inBlock->IsRemoving &&
           !LayerManager::It().ObstacleLayer->HasPretzelAt(inBlock->Index);
}

void ComboMatchManager::Add(const BlockRemovalInfo& inInfo)
{
    if (!inInfo.IsSpecialMatch())
        return;
    BlockLayer& blocks = *LayerManager::It().BlockLayer;
    std::vector<Ref<Block>> caught;
    for (int index : inInfo.Indice)
        if (const auto block = blocks.GetBlockAtOrMovingTo(index);
            index != inInfo.SrcIndex && WillFire(block)) {
            block->ComboDirty = true;
            caught.push_back(block);
        }
    if (caught.empty())
        return;
    // A block that a chain has set off continues it.
    auto chain = FindChain(blocks.GetBlockAtOrMovingTo(inInfo.SrcIndex));
    if (chain == _chains.end())
        chain = _chains.emplace(chain);
    for (const auto& block : caught)
        Lists::AddOnce(chain->waiting, block);
}

void ComboMatchManager::DisplayCombo(Block& inBlock)
{
    const auto chain = FindChain(&inBlock);
    if (chain == _chains.end() || InGameFlowManager::It().IsLastbloop())
        return;
    const int count = ++chain->comboCount;
    Leave(chain, inBlock);
    CleanerEnergyManager::It().SetComboGaugeData(count);
    DisplayComboTextAt(
        inBlock.Index, count,
        {this, [=](Vec3 inRisenTo) { CleanerEnergyManager::It().CreateComboEnergyAt(inRisenTo, count); }});
}

void ComboMatchManager::DisplayComboTextAt(int inIndex, int inCount, Callback<Vec3> onRisen)
{
    const Ref<ComboText> text = InGameObjectPoolManager::It().ComboEnergyFactory.GetComboText();
    StageRun::Later(
        0.1f * float(inCount - 1),
        {text.Get(), [=] { text->DisplayCombo(Coordinate::ToBlockPosition(inIndex), inCount, onRisen); }});
}

void ComboMatchManager::RemoveBlockOnComboList(Block& inBlock)
{
    if (const auto chain = FindChain(&inBlock); chain != _chains.end())
        Leave(chain, inBlock);
}

ComboMatchManager::Chain ComboMatchManager::FindChain(const Ref<Block>& inBlock)
{
    return std::ranges::find_if(_chains,
                                [&](const auto& chain) { return Lists::Has(chain.waiting, inBlock); });
}

void ComboMatchManager::Leave(Chain inChain, Block& inBlock)
{
    inBlock.ComboDirty = false;
    std::erase(inChain->waiting, &inBlock);
    if (!inChain->waiting.empty())
        return;
    LayerManager::It().EffectLayer->ShowComboEffect(inChain->comboCount);
    _chains.erase(inChain);
}
