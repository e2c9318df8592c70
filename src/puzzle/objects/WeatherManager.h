#pragma once

/// The rain of a stage. Not built yet: it never changes.
class WeatherManager {
public:
    static WeatherManager& It()
    {
        static WeatherManager manager;
        return manager;
    }

    void Clear() {}
    /// Whether a change of weather has begun after a move. It ends with a look of the judge.
    bool Process() { return false; }
    /// Whether it begins or ends to rain when so many moves are left.
    bool IsWeatherChanging(int /*inTurn*/) const { return false; }
};
