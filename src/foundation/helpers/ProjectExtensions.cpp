#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/AES.h"
#include "foundation/helpers/DeveloperChat.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/MRVExtension.h"
#include "foundation/settings/MrvBuildSettings.h"

using ExtensionMethod::IsNullOrEmpty;

namespace {
/// The marks, and the keys of their texts after a vowel and after a consonant.
constexpr struct {
    std::string_view mark;
    const char *afterVowel, *afterConsonant;
} PARTICLES[] = {
    {"[ro_euro]", "KR_RO", "KR_EURO"},   {"[i_ga]", "KR_GA", "KR_I"},     {"[eun_neun]", "KR_NEUN", "KR_EUN"},
    {"[eul_reul]", "KR_REUL", "KR_EUL"}, {"[wa_gwa]", "KR_WA", "KR_GWA"},
};

bool EndsInVowel(std::string_view inText)
{
    const std::u16string text = Text::ToUtf16(inText);
    const char16_t last = text.empty() ? u' ' : text.back();
    const bool isSyllable = last >= 0xAC00 && last <= 0xD7A3;
    // Numbers as they are read in Korean, and the end of a tag.
    return isSyllable ? (last - 0xAC00) % 28 == 0
                      : std::u16string_view(u"2459>").find(last) != std::u16string::npos;
}

/// Puts the particles of one kind in; false when the text has none.
bool Resolve(std::string& ioText, const auto& inParticle)
{
    const size_t place = ioText.rfind(inParticle.mark);
    if (place == std::string::npos)
        return false;
    const bool afterVowel = EndsInVowel(std::string_view(ioText).substr(0, place));
    ioText = Text::Replace(
        ioText, inParticle.mark,
        ProjectExtensions::Locale(afterVowel ? inParticle.afterVowel : inParticle.afterConsonant));
    return true;
}
} // namespace

std::string ProjectExtensions::Locale(std::string_view inKey)
{
    return Services.LocaleText(inKey).value_or(std::string(inKey));
}

std::string ProjectExtensions::ConvertPost(std::string_view inText)
{
    std::string text(IsNullOrEmpty(inText) ? "" : inText);
    for (const auto& particle : PARTICLES)
        Resolve(text, particle);
    return text;
}

std::string MRVExtension::ConvertPostPosition(std::string_view inText)
{
    std::string text(inText);
    for (const auto& particle : PARTICLES)
        if (Resolve(text, particle))
            break;
    return text;
}

std::string ProjectExtensions::Encrypt(std::string_view inText)
{
    const std::string_view trimmed = Text::Trim(inText);
    return IsNullOrEmpty(inText) || trimmed.empty() ? std::string(inText) : AES::Encrypt(trimmed);
}

std::string ProjectExtensions::Decrypt(std::string_view inText)
{
    // Web addresses and forms turn a plus into a blank.
    return IsNullOrEmpty(inText) ? std::string(inText) : AES::Decrypt(Text::Replace(inText, " ", "+"));
}

void ProjectExtensions::SendSlackMessage(std::string_view inContent, std::string_view inTitle)
{
    if (MrvBuildSettings::IsDev())
        DeveloperChat::Post(Text::Format("`{0}` `{1}` `{2}`", Services.SocialPlatform(),
                                         MrvBuildSettings::DEPLOY_LEVEL(),
                                         MrvBuildSettings::CLIENT_VERSION()),
                            {{"929292", inTitle, inContent}});
}
