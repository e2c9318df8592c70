#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/presentation/hud/InGameMissionUI.h"

COMPONENT(InGameUI);

void InGameUI::Fields(FieldList& f)
{
    f("MissionUI", _missionUI);
}

void InGameUI::Init()
{
    LayerManager::It().InGameUI = this;
    _missionUI->Init();
}

void InGameUI::ShowLeftUI(Callback<> onShown)
{
    onShown();
    onShown();
}
