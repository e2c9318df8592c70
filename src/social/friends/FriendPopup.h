#pragma once
#include "social/friends/SendingRun.h"
#include "ui/MrvPopup.h"

/// A popup in which the player ticks friends, by their platform ids, and sends them something.
class FriendPopup : public MrvPopup {
public:
    /// False when the tick is refused.
    bool SelectHeartFriend(const std::string& inPid, bool inSelect);
    bool IsSelectedHeartFriend(const std::string& inPid) const;
    void ClearSelectedHeartFriend();

    /// What the ticks are for.
    virtual EFriendAction Action() const = 0;
    virtual Routine Co_SendKakaoMsg() = 0;

protected:
    /// Shows the button that sends, or the grey plate in its place.
    virtual void ShowSelection() = 0;
    /// Asks the player, and sends when he says yes.
    void Confirm();

    /// In the order of their ticks.
    std::vector<std::string> _selectedFriend;

private:
    bool MayInviteOneMore() const;

    RoutineHandle _sending;
};
