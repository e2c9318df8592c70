/*
 * Runs the search while the question is being asked, but keeps its answer in a list until the next
 * update, so a callback can't run before the asker's own call has returned.
 */
#include "worldmap/characters/PathRequestManager.h"
#include "engine/SceneObject.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/WorldMapManager.h"

PathRequestManager& PathRequestManager::Instance()
{
    if (!_instance)
        _instance = SceneObject::Create("PathRequestManager",
                                        WorldMapManager::Instance->ObjectManager()->sceneObject())
                        .AddComponent<PathRequestManager>();
    return *_instance;
}

void PathRequestManager::RequestPath(const PathRequest& inRequest)
{
    FinishedProcessingPath(
        Pathfinding(WorldMapManager::Instance->ObjectManager()->Grid()).FindPath(inRequest));
}

// What the callbacks ask for waits for the next frame.
void PathRequestManager::OnUpdate()
{
    // The list is emptied before the first callback runs, so a new request can't disturb this
    // loop.
    for (const PathResult& result : std::exchange(_results, {}))
        FrameLoop::Guard([&] { result.callback(result.id, result.index, result.path, result.success); });
}
