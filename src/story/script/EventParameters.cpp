/*
 * Converts Lua values into the types that events ask for. Find and Convert pick a Read overload by
 * the target type, and the overloads share a few converters for numbers, text and enum members.
 * What can't be read throws std::invalid_argument, which passes up through the event's Initialize
 * and ends the loading of its scene.
 */
#include "story/script/EventParameters.h"
#include "engine/draw/TextLayout.h"
#include "story/script/SoundData.h"
#include "worldmap/characters/ECharacterDirection.h"

namespace {
float FloatOf(std::string_view inText)
{
    if (const auto number = Text::ToFloat(inText))
        return *number;
    EventParameters::Refuse(inText, "number");
}

// A wrong count gives an empty list, which the callers turn into their default, while a part that
// is no number throws. Asked for two parts, "1" gives nothing and "1,x" is refused.
std::vector<float> Numbers(std::string_view inText, size_t inLeast, size_t inMost)
{
    const auto parts = Text::Split(inText, ',');
    std::vector<float> numbers;
    if (inLeast <= parts.size() && parts.size() <= inMost)
        std::ranges::transform(parts, std::back_inserter(numbers), FloatOf);
    return numbers;
}
} // namespace

std::vector<std::vector<std::string>> EventParameters::Entries(std::string_view inKey,
                                                               size_t inPartCount) const
{
    std::vector<std::vector<std::string>> entries;
    // A missing key and an empty text both give no entries. With inPartCount 2, "a:1,b" is refused
    // because of "b", but "a:1:x" passes with three parts.
    if (const std::string list = Convert(inKey); !list.empty())
        for (const std::string& entry : Text::Split(list, ','))
            if (entries.emplace_back(Text::Split(entry, ':')).size() < inPartCount)
                Refuse(entry, "whole entry");
    return entries;
}

Vec2 EventParameters::ConvertToVector2(std::string_view inText)
{
    const auto parts = Numbers(inText, 2, 2);
    return parts.empty() ? Vec2() : Vec2{parts[0], parts[1]};
}

Vec3 EventParameters::ConvertToVector3(std::string_view inText)
{
    const auto parts = Numbers(inText, 3, 3);
    return parts.empty() ? Vec3() : Vec3{parts[0], parts[1], parts[2]};
}

Color EventParameters::ConvertToColor(std::string_view inText)
{
    const auto parts = Numbers(inText, 3, 4);
    return parts.empty() ? Color{0, 0, 0, 1}
                         : Color{parts[0], parts[1], parts[2], parts.size() == 4 ? parts[3] : 1};
}

int64_t EventParameters::ConvertToLong(const LuaValue& inValue)
{
    if (const auto whole = inValue.Whole())
        return *whole;
    // The bound keeps llrint within the range of int64_t; NaN fails the comparison too. 2.5
    // becomes 2 and 3.5 becomes 4.
    if (const auto number = inValue.Number(); number && std::abs(*number) < 0x1p63)
        return std::llrint(*number);
    if (const auto flag = inValue.Flag())
        return *flag;
    if (const auto whole = Text::ToLong(TextOf(inValue)))
        return *whole;
    Refuse(TextOf(inValue), "whole number");
}

void EventParameters::Refuse(std::string_view inText, std::string_view inExpected)
{
    throw std::invalid_argument(Text::Format("\"{0}\" is no {1}", inText, inExpected));
}

const std::string& EventParameters::TextOf(const LuaValue& inValue)
{
    if (!inValue.Text())
        throw std::invalid_argument("a parameter is of the wrong kind");
    return *inValue.Text();
}

void EventParameters::Read(const LuaValue& inValue, int& outValue)
{
    const int64_t whole = ConvertToLong(inValue);
    // Checked before the cast, so that 3000000000 is refused and not wrapped to a negative number.
    if (!std::in_range<int>(whole))
        Refuse(std::to_string(whole), "small number");
    outValue = int(whole);
}

void EventParameters::Read(const LuaValue& inValue, bool& outValue)
{
    if (inValue.Flag() || inValue.Number()) {
        // A number is true unless it is 0. Text must be one of the two words, so " TRUE " is read
        // but "1" as text is refused.
        outValue = inValue.Flag().value_or(inValue.Number() != 0.0);
        return;
    }
    const std::string word = Text::ToLower(Text::Trim(TextOf(inValue)));
    if (word != "true" && word != "false")
        Refuse(word, "flag");
    outValue = word == "true";
}

void EventParameters::Read(const LuaValue& inValue, float& outValue)
{
    if (inValue.Text())
        outValue = FloatOf(*inValue.Text());
    else
        outValue = inValue.Number() ? float(*inValue.Number()) : float(ConvertToLong(inValue));
}

void EventParameters::Read(const LuaValue& inValue, SoundData& outValue)
{
    outValue = SoundData(TextOf(inValue));
}

void EventParameters::Read(const LuaValue& inValue, ETextAlign& outValue)
{
    using enum ETextAlign;
    // Scripts spell these names differently from the enum's members, hence a table of its own.
    // Case matters here: "upperleft" is refused.
    constexpr std::pair<std::string_view, ETextAlign> NAMES[] = {
        {"UpperLeft", UPPER_LEFT},   {"UpperCenter", UPPER_CENTER},   {"UpperRight", UPPER_RIGHT},
        {"MiddleLeft", MIDDLE_LEFT}, {"MiddleCenter", MIDDLE_CENTER}, {"MiddleRight", MIDDLE_RIGHT},
        {"LowerLeft", LOWER_LEFT},   {"LowerCenter", LOWER_CENTER},   {"LowerRight", LOWER_RIGHT}};
    outValue = Member<ETextAlign>(TextOf(inValue), NAMES);
}

void EventParameters::Read(const LuaValue& inValue, ECharacterDirection& outValue)
{
    // Raised to upper case first, so scripts may write a direction in any case, unlike the other
    // enums.
    outValue = Member<ECharacterDirection>(Text::ToUpper(TextOf(inValue)));
}
