/*
 * Provides the one pool object, made from its prefab on the first call and shared by all later
 * ones.
 */
#include "puzzle/board/InGameObjectPool.h"
#include "engine/Template.h"

COMPONENT(InGameObjectPool);

InGameObjectPool& InGameObjectPool::It()
{
    static Ref<InGameObjectPool> pool;
    if (!pool) {
        pool =
            Template::Instantiate("Prefabs/Ingame/Util/InGameObjectPool")->GetComponent<InGameObjectPool>();
        // Without this a scene change would destroy the containers together with the objects
        // waiting in them.
        pool->sceneObject().KeepAcrossScenes();
    }
    return *pool;
}

void InGameObjectPool::Fields(FieldList& f)
{
    f("BlockContainer", BlockContainer)("BoardTiles", BoardTiles)("HiddenObjects", HiddenObjects);
    f("Obstacles", Obstacles)("Triggers", Triggers)("FloatingObjects", FloatingObjects);
    f("FairyContainer", FairyContainer)("Effects", Effects)("Bunnies", Bunnies);
}
