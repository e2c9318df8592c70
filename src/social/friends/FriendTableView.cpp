#include "social/friends/FriendTableView.h"
#include "social/friends/FriendPopup.h"

COMPONENT(SendHeartTableView);
COMPONENT(InviteHeartTableView);

bool FriendTableView::Reset(const FriendManager::Friends& inFriends, FriendPopup& inParent)
{
    _parent = inParent;
    inParent.ClearSelectedHeartFriend();
    _friendList.clear();
    for (const ServerDatas::Friend* who : inFriends)
        _friendList.emplace_back(*who);
    SetTotalCellCount(int(_friendList.size()));
    Refresh();
    return !_friendList.empty();
}

void FriendTableView::ResetCell(int, int, MRVBaseTableViewCell& inCell)
{
    static_cast<FriendCell&>(inCell).SetInfo(_friendList[inCell.cellIndex], *_parent);
}

bool SendHeartTableView::Reset(FriendManager::ESortingType inSortType, FriendPopup& inParent)
{
    const bool isSending = inParent.Action() == EFriendAction::SEND_HEART;
    return Reset(isSending ? FriendManager::GetHeartSendFriends(inSortType)
                           : FriendManager::GetHeartRequestFriend(inSortType),
                 inParent);
}
