#include "puzzle/board/InGameObjectPool.h"

SceneObject& InGameObjectPool::It()
{
    static Ref<SceneObject> pool;
    if (!pool) {
        pool = SceneObject::Create("InGameObjectPool");
        pool->KeepAcrossScenes();
    }
    return *pool;
}
