#pragma once
#include "base/HeardLog.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/SceneObject.h"
#include <gtest/gtest.h>

/// Frames of a fixed length and an object to hang things on, taken away again after the test.
class TestFrames : public testing::Test {
protected:
    static constexpr float DELTA = 0.25f;

    TestFrames() { Clock::FixDelta(DELTA); }
    ~TestFrames() override
    {
        object.DestroyNow();
        FrameLoop::Step();
        Clock::FixDelta(0);
    }

    SceneObject& object = SceneObject::Create("Test");
};
