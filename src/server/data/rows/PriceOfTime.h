#pragma once

namespace ServerStatics {
/// What it costs to finish a mission that takes time at once. The price falls in so many steps as the time
/// runs out; the server, and all that shows the price, ask here.
inline int PriceOfTime(int inFullPrice, double inSteps, double inSecondsLeft, double inDuration)
{
    const double steps = std::max(inSteps, 1.0);
    const double step = std::max(std::floor(inSecondsLeft / inDuration * steps), 0.0) + 1;
    return step < steps ? int(std::nearbyint(step * inFullPrice / steps)) : inFullPrice;
}
} // namespace ServerStatics
