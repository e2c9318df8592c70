#pragma once
#include "engine/Component.h"

namespace CrossPromotion {
/// Opens another app where nobody can ask whether it is installed: when the player is back at once, or has
/// never left, it isn't, and its store opens.
class OpenUrlHelper : public Component {
public:
    static void OpenUrl(std::string inExecUrl, std::string inMarketUrl);

private:
    Routine Co_OpenUrl(std::string inExecUrl, std::string inMarketUrl);
};
} // namespace CrossPromotion
