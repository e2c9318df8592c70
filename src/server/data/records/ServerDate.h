#pragma once
#include "base/DateTime.h"

/// A date as the server writes it. None for anything else, which is logged once.
std::optional<DateTime> ServerDate(const std::string& inText);
