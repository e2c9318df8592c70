#pragma once
#include "base/Text.h"

/// The texts that players read.
namespace ProjectExtensions {
/// The text of a key in the player's language, or the key itself when there is none.
///
///     ProjectExtensions::Locale("HEART_LEFT", count)      "{0} hearts left"
std::string Locale(std::string_view inKey);
template <class... Args> std::string Locale(std::string_view inKey, const Args&... inReplacements)
{
    return Text::Format(Locale(inKey), inReplacements...);
}

/// Korean texts may carry marks where a particle goes, such as "[i_ga]". This puts in the form that fits the
/// character before the mark; all marks of one kind take the form of the last.
std::string ConvertPost(std::string_view inText);

/// Under the app-wide key, as Base64, for texts that leave the device. Words for no value stay as they are.
std::string Encrypt(std::string_view inText);
std::string Decrypt(std::string_view inText);

/// Posts a notice to the developers' chat; development builds only.
void SendSlackMessage(std::string_view inContent, std::string_view inTitle);
} // namespace ProjectExtensions
