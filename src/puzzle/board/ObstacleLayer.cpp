#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/StageData.h"
#include "puzzle/board/Stick.h"

COMPONENT(ObstacleLayer);

void ObstacleLayer::Init()
{
    const ObstacleData& obstacles = *StageDataManager::It().StageData.ObstacleData;
    for (const NormalStickData& stick : obstacles.StickDatas)
        InGameObjectPoolManager::It().Sticks.Get(sceneObject())->Init(stick);
    for (const auto& [index, type] : *obstacles.LightObstacles)
        CreateLightObstacle(index, type);
}

void ObstacleLayer::Clear(bool isRestart)
{
    InGameObjectPoolManager::It().Sticks.Clear(sceneObject(), isRestart);
}
