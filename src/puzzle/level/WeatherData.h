#pragma once
#include "base/Json.h"

/// When it rains, told by the moves that are left: they count down, so rain begins at the greater number of a
/// span and still falls at the smaller.
class WeatherData {
public:
    struct Span {
        int x = 0, y = 0;
    };
    std::vector<Span> RainyTurn;
    void SetRainyTurn(std::vector<Span> inSpans) { RainyTurn = std::move(inSpans); }
    void Clear() { RainyTurn.clear(); }

    bool hasRainyTurn() const { return !RainyTurn.empty(); }
    bool IsRainingOn(int inTurn) const;
    bool IsRaningNow() const;
    bool IsRainStartingTurn(int inTurn) const;
    bool IsRainEndingTurn(int inTurn) const;
    bool IsChangingWeather(int inTurn) const
    {
        return IsRainStartingTurn(inTurn) || IsRainEndingTurn(inTurn);
    }

    void Import(const Json& inNode);
    Json Export() const;
};
