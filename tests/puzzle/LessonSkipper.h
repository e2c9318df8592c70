#pragma once
#include "engine/FrameLoop.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"

/// While it lives, every lesson on the board ends in the frame in which it began: for tests of other things.
class LessonSkipper : public Tracked {
public:
    LessonSkipper()
    {
        FrameLoop::Phase(FrameLoop::LATE_UPDATE).Add(this, [this] {
            if (isSkipping && IngameTutoManager::It().IsPlaying())
                IngameTutoManager::It().CloseScene(true);
        });
    }

    bool isSkipping = true;
};
