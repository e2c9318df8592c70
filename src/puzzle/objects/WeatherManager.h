#pragma once
#include "puzzle/objects/RainController.h"

enum class EWeatherType { RAIN = 0 };

/// The rain of a stage, told by the moves that are left. After a move the driver asks here first.
class WeatherManager {
public:
    static WeatherManager& It();
    void Init();
    void Clear() { _rainController.reset(); }

    /// Whether a change of weather has begun; it ends with a look of the judge. A move before the rain it
    /// thunders.
    bool Process();
    void OnWeatherChanged();
    /// With so many moves left the weather is another than the board shows.
    bool HasRainChanged(int inNextTurn) const;
    /// It has changed with this number of moves, or never does.
    bool Processed(EWeatherType inType) const;

    /// Whether it begins or ends to rain when so many moves are left.
    bool IsWeatherChanging(int inTurn) const;
    bool IsRaining() const;
    bool IsRainingOn(int inRemainTurn) const;

private:
    /// Only in a stage with rain.
    std::optional<RainController> _rainController;
    int _lastTurnProcessed = -1;
    /// What the board shows. A continue leaps over the move at which a rain ends or begins.
    bool _isWet = false;
};
