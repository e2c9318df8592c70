#pragma once
#include "social/friends/FriendCell.h"
#include "social/friends/FriendManager.h"

/// A grid of friends; its template says how many stand in a row. Filling it takes all ticks away.
class FriendTableView : public MRVVerticalTableView {
public:
    /// False when there are none.
    bool Reset(const FriendManager::Friends& inFriends, FriendPopup& inParent);

protected:
    void ResetCell(int, int, MRVBaseTableViewCell& inCell) override;

private:
    std::vector<FriendCard> _friendList;
    Ref<FriendPopup> _parent;
};

class SendHeartTableView : public FriendTableView {
public:
    using FriendTableView::Reset;
    /// With all who can be sent a heart, or all who can be asked for one, as the popup's `Action` has it.
    bool Reset(FriendManager::ESortingType inSortType, FriendPopup& inParent);
};

class InviteHeartTableView : public FriendTableView {
public:
    void Reset(FriendPopup& inParent)
    {
        FriendTableView::Reset(FriendManager::GetKakaoInvitableFriend(), inParent);
    }
};
