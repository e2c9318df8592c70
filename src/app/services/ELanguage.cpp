#include "app/services/ELanguage.h"
#include "foundation/GameServices.h"

namespace {
constexpr struct Known {
    std::string_view name, code;
} LANGUAGES[] = {{"Chinese", ELanguage::zh_simp},
                 {"ChineseSimplified", ELanguage::zh_simp},
                 {"ChineseTraditional", ELanguage::zh_trad},
                 {"English", ELanguage::en},
                 {"Japanese", ELanguage::ja},
                 {"Korean", ELanguage::ko},
                 {"Thai", ELanguage::th}};
} // namespace

std::string ELanguage::GetDefault()
{
    return Services.SocialPlatform() == "KAKAO" ? ko : en;
}

bool ELanguage::IsSupported(std::string_view inLanguage)
{
    return std::ranges::count(LANGUAGES, inLanguage, &Known::code) > 0;
}

std::string ELanguage::ToString(std::string_view inDeviceLanguage)
{
    const auto known = std::ranges::find(LANGUAGES, inDeviceLanguage, &Known::name);
    return std::string(known == std::end(LANGUAGES) ? inDeviceLanguage : known->code);
}
