#include "puzzle/session/MissionBlockManager.h"
#include "puzzle/level/MissionObjectData.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/goals/BushBunnyObject.h"

MissionBlockManager& MissionBlockManager::It()
{
    static MissionBlockManager manager;
    return manager;
}

void MissionBlockManager::Init()
{
    const auto& bunnies = StageDataManager::It().StageData.MissionObjectData->BushBunnyData;
    _bushBunnyController = bunnies ? std::make_unique<::BushBunnyController>() : nullptr;
    if (bunnies)
        _bushBunnyController->Init(*bunnies);
}

void MissionBlockManager::Clear(bool isRestart)
{
    if (_bushBunnyController)
        _bushBunnyController->Clear(isRestart);
    if (!isRestart)
        _bushBunnyController.reset();
}

Ref<SceneObject> MissionBlockManager::GetBunnyAt(int inIndex) const
{
    const auto bunny = _bushBunnyController ? _bushBunnyController->GetBunnyAt(inIndex) : nullptr;
    return bunny ? &bunny->sceneObject() : nullptr;
}

void MissionBlockManager::OnBlockMatched(const std::vector<int>& inIndice)
{
    if (_bushBunnyController)
        _bushBunnyController->TryToEscape(inIndice);
}

void MissionBlockManager::AttackBush(int inIndex)
{
    if (_bushBunnyController)
        _bushBunnyController->MakeBunnyAppearAt(inIndex);
}
