/*
 * Starts the lock's opening animation and, when that completes, hides the object before it calls
 * back, so the callback finds the lock gone.
 */
#include "puzzle/items/popups/InGameItemLockedSkeletonObject.h"
#include "engine/motion/Figure.h"

COMPONENT(InGameItemLockedSkeletonObject);

void InGameItemLockedSkeletonObject::Unlock(Callback<> onUnlocked)
{
    Figure& lock = *GetComponent<Figure>();
    sceneObject().SetActive(true);
    lock.SetAnimation(UNLOCK_ITEM_SKELETON_LABEL, false);
    lock.Completed.Add(this, [=, this](const std::string&) {
        sceneObject().SetActive(false);
        onUnlocked();
    });
}
