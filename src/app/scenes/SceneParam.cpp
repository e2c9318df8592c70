#include "app/scenes/SceneParam.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/ResourceName.h"

SceneParamManager& SceneParamManager::Instance()
{
    static SceneParamManager instance;
    return instance;
}

void SceneParamManager::SetStageStartParam()
{
    _param = {SceneParam::STAGE_START,
              GameConfig::INGAME_TESTER ? ResourceName::SCENE_INGAME_TESTER : ResourceName::SCENE_WORLDMAP,
              ResourceName::SCENE_GAMEMAIN};
}

void SceneParamManager::SetStageEndParam(bool isStageCleared)
{
    _param = {isStageCleared ? SceneParam::STAGE_CLEARED : SceneParam::STAGE_NOT_CLEARED,
              ResourceName::SCENE_GAMEMAIN, ResourceName::SCENE_WORLDMAP, Hashtable()};
}
