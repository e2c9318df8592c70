/*
 * Searches texts in UTF-16, where each Korean syllable is one unit whose place in the alphabetical
 * block tells its first consonant. MatchString compares unit by unit and reduces a syllable of the
 * text to that consonant only where the pattern has a lone one.
 */
#include "foundation/helpers/SoundSearcher.h"
#include "base/Text.h"

constexpr std::u16string_view INITIAL_SOUND = u"ㄱㄲㄴㄷㄸㄹㅁㅂㅃㅅㅆㅇㅈㅉㅊㅋㅌㅍㅎ";
/// So many syllables in a row begin with the same consonant.
constexpr int KOREAN_BASE_UNIT = 588;

bool SoundSearcher::IsKorean(char16_t inCharacter)
{
    return inCharacter >= u'가' && inCharacter <= u'힣';
}
bool SoundSearcher::IsIntialSound(char16_t inCharacter)
{
    return INITIAL_SOUND.find(inCharacter) != INITIAL_SOUND.npos;
}
char16_t SoundSearcher::GetIntialSound(char16_t inSyllable)
{
    // Only for syllables that pass IsKorean; others would index outside the list. "동" lies 2009
    // after "가", and 2009 / 588 = 3 gives "ㄷ".
    return INITIAL_SOUND[size_t(inSyllable - u'가') / KOREAN_BASE_UNIT];
}

bool SoundSearcher::MatchString(std::string_view inText, std::string_view inPattern)
{
    const std::u16string text = Text::ToUtf16(inText), pattern = Text::ToUtf16(inPattern);
    const auto fits = [](char16_t inOfText, char16_t inOfPattern) {
        return (IsIntialSound(inOfPattern) && IsKorean(inOfText) ? GetIntialSound(inOfText) : inOfText) ==
               inOfPattern;
    };
    // An empty pattern fits even an empty text, for which the search alone would return the end
    // and so say no.
    return pattern.empty() || std::ranges::search(text, pattern, fits).begin() != text.end();
}
