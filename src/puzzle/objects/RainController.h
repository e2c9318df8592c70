#pragma once
#include "base/Ref.h"

/// Carries out one change of weather: in the sky, in the waterways and in the gullies.
class RainController : public Tracked {
public:
    /// To the weather of that number of moves. Ends in `WeatherManager::OnWeatherChanged`.
    void Process(int inTurn);
    bool IsTurnToStart(int inTurn) const;
    bool IsTurnToStop(int inTurn) const;
    void ChangeBackgroundImage(bool isStartingToRain);

private:
    void OnProccessed();

    /// Painters that are still at work.
    int _processingCount = 0;
};
