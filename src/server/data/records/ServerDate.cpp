/*
 * Parses a server date and warns about text that fails.
 */
#include "server/data/records/ServerDate.h"
#include "base/Log.h"
#include <set>

std::optional<DateTime> ServerDate(const std::string& inText)
{
    const auto date = DateTime::Parse(inText);
    // Kept for the whole run; insert() reports false for a repeated text, which silences it.
    static std::set<std::string> REPORTED;
    if (!date && REPORTED.insert(inText).second)
        Log::Warning("The server sent \"" + inText + "\" for a date");
    return date;
}
