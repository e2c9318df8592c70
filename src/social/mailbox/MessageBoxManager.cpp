#include "social/mailbox/MessageBoxManager.h"
#include "foundation/lifetimes/ObserverManager.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"

void MessageBoxManager::UpdateMessageNewIcon()
{
    if (ServerModel::Instance().message_stat->unread_cnt >= 1)
        ObserverManager::it().Dispatch(EObserverEventKey::POST_STAT, {{"newMessage", 1}});
}

void MessageBoxManager::RequestMessage()
{
    Server::message_list(false, 0).SendBehindSpinner();
}
