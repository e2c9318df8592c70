#pragma once
#include "base/Callback.h"

/// The opening display of a stage: the camera comes closer, the panels slide in, and the colours appear in a
/// wave from the upper left.
class InGameInitiator : public Tracked {
public:
    /// How much more the camera shows before.
    static constexpr float CAMERA_ZOOM_IN_SIZE = 20;
    /// Half the height that the camera shows after, on this screen.
    static float CameraSize();

    /// Calls back when all has been shown.
    void DisplayUI(Callback<> onDisplayed);

private:
    void DisplayObjects();
    void OnFadeIn();
    void OnDisplayed();

    int _objectDisplayedCount = 0;
    int _fadingBlockCount = 0;
    Callback<> _onAllDisplayed;
};
