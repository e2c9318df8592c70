#include "engine/motion/Keys.h"

std::optional<std::vector<KeyText>> ReadKeys(std::string_view inText)
{
    constexpr std::string_view BLANKS = " \t\r\n";
    std::vector<KeyText> keys;
    for (size_t start = 0; (start = inText.find_first_not_of(BLANKS, start)) != inText.npos;) {
        const size_t end = std::min(inText.find_first_of(BLANKS, start), inText.size());
        const std::string_view text = inText.substr(start, end - start);
        start = end;

        const size_t colon = text.find(':');
        const auto time = Text::ToFloat(text.substr(0, colon));
        if (colon == text.npos || !time || (!keys.empty() && *time < keys.back().time))
            return std::nullopt;
        KeyText key{*time, text.substr(colon + 1), EEase::UNSET};
        // A value may hold colons as well, so only the name of an ease counts as one.
        if (const size_t last = key.value.rfind(':'); last != key.value.npos)
            for (const auto& [name, ease] : EnumNames<EEase>::NAMES)
                if (Text::EqualsIgnoringCase(name, text.substr(colon + 1).substr(last + 1)))
                    key = {*time, text.substr(colon + 1, last), ease};
        keys.push_back(key);
    }
    return keys.empty() ? std::nullopt : std::optional(std::move(keys));
}

void Curve::Add(float inTime, float inValue, EEase inEase)
{
    _keys.push_back({inTime, inValue, inEase, 0});
}

void Curve::Smooth(bool inIsCycle)
{
    const size_t count = _keys.size();
    const auto steepness = [&](size_t inFrom) {
        const Key &from = _keys[inFrom], &to = _keys[inFrom + 1];
        return to.time > from.time ? (to.value - from.value) / (to.time - from.time) : 0;
    };
    // Between a rise and a fall the curve is at rest; on a way that goes on it leans to the flatter side,
    // which keeps it from overshooting.
    const auto slope = [](float inBefore, float inAfter) {
        return inBefore * inAfter > 0 ? 2 * inBefore * inAfter / (inBefore + inAfter) : 0;
    };
    for (size_t i = 1; i + 1 < count; ++i)
        _keys[i].slope = slope(steepness(i - 1), steepness(i));
    if (inIsCycle && count > 2 && _keys.front().value == _keys.back().value)
        _keys.front().slope = _keys.back().slope = slope(steepness(count - 2), steepness(0));
}

float Curve::At(float inTime) const
{
    if (inTime <= _keys.front().time)
        return _keys.front().value;
    if (inTime >= _keys.back().time)
        return _keys.back().value;
    size_t next = 1;
    while (_keys[next].time <= inTime)
        ++next;
    const Key &from = _keys[next - 1], &to = _keys[next];
    const float seconds = to.time - from.time;
    const float part = (inTime - from.time) / seconds;
    if (to.ease != EEase::UNSET)
        return from.value + (to.value - from.value) * Ease(to.ease, part);
    const float rest = 1 - part;
    return from.value * rest * rest * (1 + 2 * part) + to.value * part * part * (3 - 2 * part) +
           part * rest * seconds * (from.slope * rest - to.slope * part);
}
