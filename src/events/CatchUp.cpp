#include "events/CatchUp.h"
#include "events/EventController.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"

void CatchUpAfterSilence(Callback<> inOnCaughtUp)
{
    if (ServerModel::Instance().wasRefused())
        return;
    EventController::Batch reads = {Server::userAttr(), Server::item(), Server::userflag(),
                                    Server::message_stat(), Server::wpayment_cashtree_info()};
    EventController::Current().RequestEssentialServerModel(reads);
    Server::batch(reads).Send(Callback<bool>::Free([=](bool inIsSuccess) {
        if (inIsSuccess)
            inOnCaughtUp();
    }));
}
