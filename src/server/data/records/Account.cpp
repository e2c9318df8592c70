/*
 * Looks up what the records don't hold themselves: the signed-in user's nickname, the present
 * heart count and a flag kept in the server model.
 */
#include "server/data/records/Account.h"
#include "foundation/GameServices.h"
#include "server/client/model/ServerModel.h"

std::string ServerDatas::UserInfo::GetNickname() const
{
    const auto me = Services.SignedInUser();
    return me && !me->nickname.empty() ? me->GetNickname() : "User";
}

int ServerDatas::UserAttr::GetHeart() const
{
    return Services.HeartCount();
}

const ServerDatas::UserFlag* ServerDatas::UserFlag::GetFlag(std::string_view inKey)
{
    return ServerModel::Instance().user_flag_set.Find(inKey);
}
