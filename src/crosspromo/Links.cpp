#include "crosspromo/Links.h"
#include "crosspromo/Manager.h"
#include "crosspromo/Util.h"

void CrossPromotion::FollowLink(std::string_view inLink)
{
    if (!Manager::IsInitialized())
        return;
    if (inLink.find("exec://") != inLink.npos)
        return Manager::GoToApp(Util::IntValue(Text::Replace(inLink, "exec://", "")));
    if (inLink.find("xpromo://") == inLink.npos)
        return;
    const std::string id = Text::Replace(inLink, "xpromo://", "");
    const auto goToItsApp = [id](bool) {
        if (const auto* promo = Manager::GetXpromo(Util::IntValue(id)))
            Manager::GoToApp(promo->dest_app_id);
    };
    Manager::RequestUserPromo(Callback<bool>::Free(goToItsApp), id, RequestType::Normal,
                              Server::Path::Notice);
}
