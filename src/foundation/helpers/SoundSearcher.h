#pragma once
#include "base/Common.h"

/// Finds Korean texts by the first consonants of their syllables: "ㄱㄷ" finds "길동".
namespace SoundSearcher {
bool IsKorean(char16_t inCharacter);
/// Whether it is one of the consonants that a syllable can begin with.
bool IsIntialSound(char16_t inCharacter);
/// The consonant that a syllable begins with.
char16_t GetIntialSound(char16_t inSyllable);
/// Whether the pattern stands anywhere in the text. It may mix whole characters and first consonants.
bool MatchString(std::string_view inText, std::string_view inPattern);
} // namespace SoundSearcher
