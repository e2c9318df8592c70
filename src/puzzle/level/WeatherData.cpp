/*
 * Answers questions about rain from spans of turn numbers and stores the spans as a flat list. The
 * two ends of a span may come in either order, so each question sorts them itself.
 */
#include "puzzle/level/WeatherData.h"

bool WeatherData::IsRainingOn(int inTurn) const
{
    return std::ranges::any_of(RainyTurn, [&](const Span& span) {
        return std::min(span.x, span.y) <= inTurn && inTurn <= std::max(span.x, span.y);
    });
}

bool WeatherData::IsRainStartingTurn(int inTurn) const
{
    return std::ranges::any_of(RainyTurn,
                               [&](const Span& span) { return inTurn == std::max(span.x, span.y); });
}

bool WeatherData::IsRainEndingTurn(int inTurn) const
{
    // The end is the first dry turn, one below the smaller number: a span of 10 and 6 ends on 5.
    return std::ranges::any_of(RainyTurn,
                               [&](const Span& span) { return inTurn == std::min(span.x, span.y) - 1; });
}

void WeatherData::Import(const Json& inNode)
{
    const Json& turns = inNode["rainy_turn"];
    // Two numbers make a span, so [10, 6, 3, 1] gives two. They are added to the spans already
    // there.
    for (size_t i = 0; i < turns.Count(); i += 2)
        RainyTurn.push_back({turns[i].Int(), turns[i + 1].Int()});
}

Json WeatherData::Export() const
{
    Json turns = Json::Array();
    for (const Span& span : RainyTurn)
        turns.Add(span.x).Add(span.y);
    return Json::Object().Set("rainy_turn", turns);
}
