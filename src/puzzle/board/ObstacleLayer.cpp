#include "puzzle/board/ObstacleLayer.h"
#include "puzzle/board/StageData.h"

COMPONENT(ObstacleLayer);

void ObstacleLayer::Init()
{
    const ObstacleData& obstacles = *StageDataManager::It().StageData.ObstacleData;
    _stickController.Init(sceneObject());
    for (const auto& [index, type] : *obstacles.LightObstacles)
        CreateLightObstacle(index, type);
}

void ObstacleLayer::Clear(bool isRestart)
{
    _stickController.Clear(isRestart);
}
