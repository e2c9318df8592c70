#pragma once
#include "base/Log.h"
#include "base/Text.h"
#include <set>
#include <source_location>

#pragma GCC diagnostic ignored "-Wunused-parameter"

/// Stands in a method until that is built; says so once.
inline void NotBuiltYet(std::source_location inWhere = std::source_location::current())
{
    static std::set<std::string_view> said;
    if (said.insert(inWhere.function_name()).second)
        Log::Warning(Text::Format("not built yet: {0}", inWhere.function_name()));
}
