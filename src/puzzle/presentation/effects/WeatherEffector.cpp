#include "puzzle/presentation/effects/WeatherEffector.h"
#include "foundation/iso/CameraUtil.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/session/StageSound.h"
#include "ui/sound/SoundManager.h"

static constexpr const char* RAIN_SOUND = "Ambi_Rain_Ingame";

void WeatherEffector::Init(SceneObject& inLayer)
{
    const Vec3 place = {GameConfig::RESOLUTION_WIDTH / 2.0f, GameConfig::RESOLUTION_HEIGHT / 2.0f, 250};
    _isRaining = false;
    for (size_t i = 0; i < COUNT; ++i) {
        if (!_effects[i])
            _effects[i] = InGameObjectPoolManager::It().WeatherEffects[i].Get(inLayer, place);
        if (_effects[i])
            _effects[i]->Stop(true);
    }
}

void WeatherEffector::Clear(bool isRestart)
{
    for (size_t i = 0; i < COUNT && isRestart; ++i)
        InGameObjectPoolManager::It().WeatherEffects[i].Push(std::exchange(_effects[i], nullptr));
    if (_isRaining)
        StopRainSound();
}

bool WeatherEffector::Play(EEffect inEffect, std::string_view inState)
{
    if (_effects[inEffect])
        _effects[inEffect]->Play(inState);
    return bool(_effects[inEffect]);
}

void WeatherEffector::DisplayCloudEffect()
{
    Play(CLOUD, "FX1_weather_cloud1_loop1");
}

void WeatherEffector::DisplayThunderEffect()
{
    if (Play(THUNDER, "FX1_weather_light1"))
        StageSound::Play("Ambi_Thunderclap");
}

void WeatherEffector::DisplayStartRainEffect()
{
    _isRaining = Play(RAIN, "FX1_weather_rain1_loop1");
    if (_isRaining)
        StageSound::Play(RAIN_SOUND);
}

void WeatherEffector::DisplayStopRainEffect()
{
    if (Play(RAIN, "FX1_weather_rain1_close1"))
        StopRainSound();
}

void WeatherEffector::StopRainSound()
{
    _isRaining = false;
    SoundManager::Instance().StopClip(RAIN_SOUND, "sfx_ui");
}
