#include "puzzle/items/cleaner/CleanerEnergyManager.h"
#include "base/Log.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/cleaner/CleanerEnergy.h"
#include "puzzle/items/cleaner/CleanerGaugeUI.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/rules/BlockRemovalInfo.h"
#include "puzzle/rules/EditorMessages.h"
#include "puzzle/session/BlockTouchManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"

using namespace EBlockRemovalType;

CleanerEnergyManager& CleanerEnergyManager::It()
{
    static CleanerEnergyManager manager;
    return manager;
}

void CleanerEnergyManager::Init()
{
    _robotCleanerPosFinder.emplace();
    _isCreatingCleaner = false;
    _gaugeData = CleanerGaugeUI::MIN_VALUE;

    const float ofLevel = StageDataManager::It().StageData.RobotCleanerMaxValue;
    const float ofKind = InGameItemManager::It().RedCleanerActive() ? RED_CLENAER_GAUGE_VALUE : 1;
    _gaugeDivideValue = CleanerGaugeUI::TOTAL_VALUE / ((ofLevel > 0 ? ofLevel : 1) * ofKind);
}

void CleanerEnergyManager::Clear(bool isRestart)
{
    _gaugeData = CleanerGaugeUI::MIN_VALUE;
    _robotCleanerPosFinder.reset();
    _isCreatingCleaner = false;
    // The scene outlives the reset by some frames: nothing may arrive or be made in them.
    if (const auto& hud = LayerManager::It().InGameUI)
        hud->CleanerGaugeUI()->Clear();
    InGameObjectPoolManager::It().ComboEnergyFactory.Clear(isRestart);
}

// ---- Charging

bool CleanerEnergyManager::GaugeChargeable() const
{
    return CleanerGaugeUI::IsInStage() && !InGameFlowManager::It().IsLastbloop();
}

void CleanerEnergyManager::CreateGaugeEnergy(const BlockRemovalInfo& inInfo, int /*inReservedIndex*/)
{
    if (!GaugeChargeable())
        return;
    if (inInfo.Type != REMOVE_BY_CLEANER ||
        EBlockTypeUtil::IsSpecialBlock(
            LayerManager::It().BlockLayer->GetBlockTypeAtOrMovingTo(inInfo.SrcIndex)))
        CreateNormalEnergyAt(inInfo.SrcIndex, inInfo.Type);
}

void CleanerEnergyManager::CreateNormalEnergyAt(int inIndex, int inRemovalType)
{
    // A cleaner doesn't make the next one.
    if (inRemovalType == SPECIAL_CLEANER_TOUCH || inRemovalType == SPECIAL_CLEANER_BOMB)
        return;
    const float value = GetConvertedValue(GetSpecialBlockGaugePercent(inRemovalType));
    SetProgressData(value);
    SendOrb(Coordinate::ToBlockPosition(inIndex), value);
}

float CleanerEnergyManager::GetSpecialBlockGaugePercent(int inRemovalType)
{
    constexpr KindSet SMALL_BLASTS = {SPECIAL_STRIPE_V, SPECIAL_STRIPE_H, SPECIAL_CROSS, SPECIAL_CRABOO};
    return SMALL_BLASTS(inRemovalType) ? 0.1f : 0.2f;
}

void CleanerEnergyManager::CreateComboEnergyAt(Vec3 inPos, int inComboCount)
{
    if (GaugeChargeable())
        SendOrb(inPos, GetConvertedValue(GetComboGaugePercent(inComboCount)));
}

void CleanerEnergyManager::SetProgressData(float inValue)
{
    if (GaugeChargeable())
        _gaugeData = CleanerGaugeUI::Charged(_gaugeData, inValue);
}

void CleanerEnergyManager::SendOrb(Vec3 inPos, float inValue)
{
    DisplayEnergyAt(inPos, {this, [=] { LayerManager::It().InGameUI->UpdateProgressUI(inValue); }});
}

void CleanerEnergyManager::DisplayEnergyAt(Vec3 inPos, Callback<> onArrived)
{
    InGameObjectPoolManager::It().ComboEnergyFactory.GetGaugeEnergy()->DisplayEffect(inPos,
                                                                                     std::move(onArrived));
}

// ---- Making cleaners

bool CleanerEnergyManager::IsFull() const
{
    return CleanerGaugeUI::IsFullAt(_gaugeData);
}

void CleanerEnergyManager::CreateCleaner(Callback<> onCreated)
{
    BlockTouchManager::It().ClearCleanerData();
    _isCreatingCleaner = true;
    _gaugeData -= CleanerGaugeUI::TOTAL_VALUE;
    LayerManager::It().InGameUI->CutProgressBar(CleanerGaugeUI::TOTAL_VALUE,
                                                {this, [=, this](bool) { SendCleaner(onCreated); }});
}

// Without a cell the energy is lost, and so is every further gauge of it: the move has to end.
void CleanerEnergyManager::SendCleaner(Callback<> onCreated)
{
    const int target = _robotCleanerPosFinder->GetAttackTarget();
    if (target < 0) {
        Log::Error("RobotCleanerPosFinder.GetAttackTarget < 0");
        while (IsFull()) {
            _gaugeData -= CleanerGaugeUI::TOTAL_VALUE;
            LayerManager::It().InGameUI->CutProgressBar(CleanerGaugeUI::TOTAL_VALUE, {});
        }
        return CreateNextCleaner(onCreated);
    }
    LayerManager::It().InGameUI->FlyCleaner(
        target, {this, [=, this] {
                     Publish(MessageCleanerCreated{
                         InGameDataManager::It().GetCreatedSpecialBlockType(EBlockType::SPECIAL_CLEANER)});
                     _robotCleanerPosFinder->RemoveCurrentTarget(target);
                     CreateNextCleaner(onCreated);
                 }});
}

void CleanerEnergyManager::CreateNextCleaner(Callback<> onCreated)
{
    if (IsFull())
        return CreateCleaner(onCreated);
    _isCreatingCleaner = false;
    onCreated();
}
