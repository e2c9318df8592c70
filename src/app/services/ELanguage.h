#pragma once
#include "base/Common.h"

/// The codes of the languages that texts may have.
namespace ELanguage {
constexpr const char *ko = "ko", *ja = "ja", *en = "en", *th = "th", *zh_simp = "zh_simp",
                     *zh_trad = "zh_trad";

/// Korean for players of the messenger, English for all others.
std::string GetDefault();
bool IsSupported(std::string_view inLanguage);
/// The code for what `Device::Language` says; a language without one keeps its name.
std::string ToString(std::string_view inDeviceLanguage);
inline bool IsSupportedOnDevice(std::string_view inDeviceLanguage)
{
    return IsSupported(ToString(inDeviceLanguage));
}

/// For who wants to say that a text is a key and shall stay one. `ProjectExtensions::Locale` translates.
namespace Locale {
inline std::string Get(std::string_view inKey)
{
    return std::string(inKey);
}
} // namespace Locale
} // namespace ELanguage
