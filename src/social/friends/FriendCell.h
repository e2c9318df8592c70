#pragma once
#include "engine/interface/Button.h"
#include "ui/MRVBaseTableView.h"

class FriendPopup;
class Label;
class UrlImage;
namespace ServerDatas {
struct Friend;
}

/// What a cell shows of a friend, looked up once for the whole list. The times of the friend aren't in it:
/// the cell asks the user model for them.
struct FriendCard {
    explicit FriendCard(const ServerDatas::Friend& inFriend);

    std::string platformId, nickname, picture, level;
    bool isBlocking;
};

/// One friend in a list: his picture and name, and below them his stage, the time until he can be ticked
/// again, or why he can't be.
class FriendCell : public MRVVerticalTableViewCell, public ButtonListener {
public:
    void SetInfo(const FriendCard& inFriend, FriendPopup& inParent);
    /// Ticks him, if the popup allows it.
    void CheckSelect(bool inSelected);
    void SetThumnail(const std::string& inUrl);
    const std::string& platformId() const { return _platformId; }

    void OnButtonEvent(Ref<Button>) override { CheckSelect(!isSelected); }
    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    void ShowTick(bool inSelected);
    /// None when he can be ticked.
    std::optional<int> SecondsLeft() const;
    Routine Co_Timer();

    Ref<SceneObject> IMG_select1, IMG_select2, IMG_base_disable, BTN_base_normal;
    Ref<UrlImage> IMG_userProfile;
    Ref<Label> TXT_userName, TXT_userLevel, TXT_userStatus;

    Ref<FriendPopup> _parent;
    std::string _platformId, _blockingText, _invitedText;
    bool isSelected = false;
};
using PrefabHeartCell = FriendCell;
using PrefabInviteCell = FriendCell;
using PrefabHeartRequestCell = FriendCell;
