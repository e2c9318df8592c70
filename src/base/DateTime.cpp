#include "base/DateTime.h"
#include <ctime>

namespace {
using std::chrono::sys_days;
constexpr sys_days YEAR_ONE = std::chrono::year(1) / 1 / 1;
constexpr TimeSpan UNTIL_1970 = sys_days() - YEAR_ONE;
constexpr TimeSpan LONGEST = sys_days(std::chrono::year(10000) / 1 / 1) - YEAR_ONE - TimeSpan(1);

/// Takes up to so many digits from the front; -1 when there is none.
int TakeNumber(std::string_view& ioText, size_t inMostDigits)
{
    size_t count = 0;
    int number = 0;
    for (; count < std::min(ioText.size(), inMostDigits) && ioText[count] >= '0' && ioText[count] <= '9';
         ++count)
        number = number * 10 + (ioText[count] - '0');
    ioText.remove_prefix(count);
    return count > 0 ? number : -1;
}

bool Take(std::string_view& ioText, std::string_view inAnyOf)
{
    if (ioText.empty() || inAnyOf.find(ioText[0]) == std::string_view::npos)
        return false;
    ioText.remove_prefix(1);
    return true;
}

/// Year, month, day, hour, minute, second.
using Numbers = std::array<int, 6>;
constexpr std::pair<std::string_view, int> PLACES[] = {{"yyyy", 0}, {"MM", 1}, {"dd", 2},
                                                       {"HH", 3},   {"mm", 4}, {"ss", 5}};

std::optional<DateTime> Checked(const Numbers& inNumbers)
{
    const auto [year, month, day, hour, minute, second] = inNumbers;
    const bool isDate = year > 0 && (std::chrono::year(year) / month / day).ok();
    const auto isWithin = [](int inNumber, int inEnd) { return inNumber >= 0 && inNumber < inEnd; };
    if (!isDate || !isWithin(hour, 24) || !isWithin(minute, 60) || !isWithin(second, 60))
        return std::nullopt;
    return DateTime(year, month, day, hour, minute, second);
}
} // namespace

DateTime::DateTime(int inYear, int inMonth, int inDay, int inHour, int inMinute, int inSecond)
    : _sinceYearOne(sys_days(std::chrono::year(inYear) / inMonth / 1) - YEAR_ONE +
                    std::chrono::days(inDay - 1) + std::chrono::hours(inHour) +
                    std::chrono::minutes(inMinute) + std::chrono::seconds(inSecond))
{
}

DateTime DateTime::FromUnixMilliseconds(double inMilliseconds)
{
    constexpr double LEAST = double(-UNTIL_1970 / 1ms), MOST = double((LONGEST - UNTIL_1970) / 1ms);
    const double milliseconds = std::isnan(inMilliseconds) ? 0 : std::clamp(inMilliseconds, LEAST, MOST);
    return DateTime(UNTIL_1970 + std::chrono::milliseconds(std::llround(milliseconds)));
}

double DateTime::UnixMilliseconds() const
{
    return double((_sinceYearOne - UNTIL_1970).count()) / 10'000;
}

DateTime DateTime::UtcNow()
{
    const auto since1970 = std::chrono::system_clock::now().time_since_epoch();
    return DateTime(UNTIL_1970 + std::chrono::duration_cast<TimeSpan>(since1970));
}

DateTime DateTime::Now()
{
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return UtcNow() + std::chrono::seconds(local.tm_gmtoff);
}

std::chrono::year_month_day DateTime::Calendar() const
{
    return YEAR_ONE + std::chrono::floor<std::chrono::days>(_sinceYearOne);
}

int DateTime::WeekOfYear() const
{
    const DateTime first(Year(), 1, 1);
    // The first day of the year 1 was a Monday.
    const int daysAfterMonday = int(first._sinceYearOne / 24h % 7);
    return (DayOfYear() - 1 + daysAfterMonday) / 7 + 1;
}

std::optional<DateTime> DateTime::Parse(std::string_view inText)
{
    std::string_view text = Text::Trim(inText);
    Numbers numbers{};
    numbers[0] = TakeNumber(text, 4);
    for (int i = 1; i < 3; ++i) {
        if (!Take(text, "-/"))
            return std::nullopt;
        numbers[i] = TakeNumber(text, 2);
    }
    if (Take(text, " T")) {
        text = Text::Trim(text);
        numbers[3] = TakeNumber(text, 2);
        if (!Take(text, ":"))
            return std::nullopt;
        numbers[4] = TakeNumber(text, 2);
        if (Take(text, ":"))
            numbers[5] = TakeNumber(text, 2);
    }
    TimeSpan fraction{0};
    if (Take(text, ".")) {
        const size_t digits = text.size();
        const int number = TakeNumber(text, 7);
        if (number < 0)
            return std::nullopt;
        fraction = TimeSpan(int64_t(number * std::pow(10, 7 - int(digits - text.size()))));
    }
    const auto time = Checked(numbers);
    return time && text.empty() ? std::optional(*time + fraction) : std::nullopt;
}

std::optional<DateTime> DateTime::ParseExact(std::string_view inText, std::string_view inForm)
{
    if (inText.size() != inForm.size())
        return std::nullopt;
    Numbers numbers{1, 1, 1};
    for (size_t i = 0; i < inForm.size();) {
        const auto place = std::ranges::find_if(
            PLACES, [&](const auto& inPlace) { return inForm.substr(i).starts_with(inPlace.first); });
        if (place == std::end(PLACES)) {
            if (inText[i] != inForm[i])
                return std::nullopt;
            ++i;
            continue;
        }
        std::string_view digits = inText.substr(i, place->first.size());
        numbers[place->second] = TakeNumber(digits, digits.size());
        if (!digits.empty())
            return std::nullopt;
        i += place->first.size();
    }
    return Checked(numbers);
}

std::string DateTime::ToText(std::string_view inForm) const
{
    const Numbers numbers{Year(), Month(), Day(), Hour(), Minute(), Second()};
    std::string result(inForm);
    for (const auto& [mark, place] : PLACES) {
        std::string digits = std::to_string(numbers[place]);
        digits.insert(0, mark.size() - std::min(mark.size(), digits.size()), '0');
        result = Text::Replace(result, mark, digits);
    }
    return result;
}

bool TextForm<DateTime>::Read(std::string_view inText, DateTime& outValue)
{
    const auto time = DateTime::Parse(inText);
    outValue = time.value_or(DateTime());
    return time.has_value();
}

std::string TextForm<DateTime>::Write(DateTime inValue)
{
    const auto fraction = std::to_string((inValue.TimeOfDay() % 1s).count());
    return inValue.ToText() + (fraction == "0" ? "" : "." + std::string(7 - fraction.size(), '0') + fraction);
}
