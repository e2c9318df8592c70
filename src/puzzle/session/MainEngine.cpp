#include "puzzle/session/MainEngine.h"
#include "puzzle/board/NotBuiltYet.h"
#include "puzzle/items/LastbloopController.h"

COMPONENT(MainEngine);

void MainEngine::InitEngine()
{
    NotBuiltYet();
}

void MainEngine::CloseEngine()
{
    NotBuiltYet();
}

void MainEngine::SetTouchable(bool isTouchable)
{
    NotBuiltYet();
}

void MainEngine::SetIdle(bool isOneCycleComplete)
{
    NotBuiltYet();
}

void MainEngine::KeepSwappingByTutorial(int inLhsIndex, int inRhsIndex)
{
    NotBuiltYet();
}

void MainEngine::Fields(FieldList& f)
{
    f("LastbloopController", _lastbloopController);
}

void MainEngine::OnCreate()
{
    NotBuiltYet();
}

void MainEngine::OnUpdate()
{
    NotBuiltYet();
}

bool MainEngine::CheckTimeMission()
{
    NotBuiltYet();
    return {};
}

void MainEngine::ProcessTouchResult(ETouchResult inResult)
{
    NotBuiltYet();
}

void MainEngine::RemoveSpecialBlock()
{
    NotBuiltYet();
}

void MainEngine::UseInGameItem(int inItemId, int inIndex)
{
    NotBuiltYet();
}

void MainEngine::ProcessDragEndResult(int inIndex, Vec2 inPosition)
{
    NotBuiltYet();
}

void MainEngine::OnSwapped(int inSrcIndex, int inDstIndex, int inResult)
{
    NotBuiltYet();
}

void MainEngine::OnBlockMatched(const std::vector<int>& inIndice)
{
    NotBuiltYet();
}

void MainEngine::OnStable()
{
    NotBuiltYet();
}

void MainEngine::CheckObjectStep()
{
    NotBuiltYet();
}

void MainEngine::CheckMissionResult()
{
    NotBuiltYet();
}

void MainEngine::ReadyForNext()
{
    NotBuiltYet();
}

void MainEngine::OnShuffled(bool isPlayable)
{
    NotBuiltYet();
}

void MainEngine::OnOneFlowCompleted()
{
    NotBuiltYet();
}

void MainEngine::OnClickedKeepPlayingOnFailPopup()
{
    NotBuiltYet();
}

void MainEngine::ClearData()
{
    NotBuiltYet();
}
