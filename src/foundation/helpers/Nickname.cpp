#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/MRVExtension.h"

std::string GameServices::SocialUser::GetNickname() const
{
    constexpr size_t LONGEST = 10;
    if (ExtensionMethod::IsNullOrEmpty(nickname))
        return "";
    const std::u16string name = Text::ToUtf16(MRVExtension::RemoveEmoji(nickname));
    return Text::FromUtf16(name.substr(0, LONGEST)) + (name.size() > LONGEST ? "..." : "");
}
