#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/presentation/hud/InGameDimmedLayer.h"
#include "puzzle/presentation/hud/InGameMissionUI.h"

COMPONENT(InGameUI);

void InGameUI::Fields(FieldList& f)
{
    f("MissionUI", _missionUI)("DimmedLayer", _normalDimmedLayer)("AxeButton", _itemRemoveAtInfo);
}

void InGameUI::Init()
{
    LayerManager::It().InGameUI = this;
    _missionUI->Init();
    _itemRemoveAtInfo->Init();
}

void InGameUI::ShowLeftUI(Callback<> onShown)
{
    onShown();
    onShown();
}

void InGameUI::UpdateAxButtonData(bool isForceDecrease)
{
    if (isForceDecrease)
        _itemRemoveAtInfo->DecreaseCount();
    else
        _itemRemoveAtInfo->SetContents(false);
}
