#pragma once
#include "base/Ref.h"

class AnimationObject;
class SceneObject;

/// The sky over a stage with rain: clouds from its start, lightning a move before the rain, and the rain.
class WeatherEffector {
public:
    /// Takes its three objects, which a restart has kept, and hides them.
    void Init(SceneObject& inLayer);
    void Clear(bool isRestart);

    void DisplayCloudEffect();
    void DisplayThunderEffect();
    void DisplayStartRainEffect();
    void DisplayStopRainEffect();
    bool IsRaining() const { return _isRaining; }

private:
    enum EEffect { CLOUD, THUNDER, RAIN, COUNT };

    /// False when there is no such object.
    bool Play(EEffect inEffect, std::string_view inState);
    void StopRainSound();

    std::array<Ref<AnimationObject>, COUNT> _effects;
    bool _isRaining = false;
};
