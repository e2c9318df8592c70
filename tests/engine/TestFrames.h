#pragma once
#include "base/HeardLog.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include <gtest/gtest.h>

/// Frames of a fixed length and an object to hang things on, taken away again after the test with the scene
/// that it has loaded.
class TestFrames : public testing::Test {
protected:
    static constexpr float DELTA = 0.25f;

    TestFrames() { Clock::FixDelta(DELTA); }
    ~TestFrames() override
    {
        object.DestroyNow();
        Scenes::Unload(Scenes::ActiveName());
        FrameLoop::Step();
        Clock::FixDelta(0);
    }

    SceneObject& object = SceneObject::Create("Test");
};
