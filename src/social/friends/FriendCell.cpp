#include "social/friends/FriendCell.h"
#include "app/services/TimeManager.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/client/model/ServerModel.h"
#include "social/friends/FriendPopup.h"
#include "ui/UrlImage.h"

COMPONENT(FriendCell);

using ProjectExtensions::Locale;

FriendCard::FriendCard(const ServerDatas::Friend& inFriend)
    : platformId(inFriend.platform_id), nickname(inFriend.GetNickname()), picture(inFriend.GetProfileUrl()),
      level(Text::Format("LEVEL {0}", inFriend.GetStageNumber())), isBlocking(inFriend.IsBlockMsgUser())
{
}

void FriendCell::Fields(FieldList& f)
{
    f("IMG_select1", IMG_select1)("IMG_select2", IMG_select2)("IMG_base_disable", IMG_base_disable);
    f("BTN_base_normal", BTN_base_normal)("IMG_userProfile", IMG_userProfile)("TXT_userName", TXT_userName);
    f("TXT_userLevel", TXT_userLevel)("TXT_userStatus", TXT_userStatus);
}

void FriendCell::OnCreate()
{
    MRVVerticalTableViewCell::OnCreate();
    _blockingText = Locale("USER_STATUS_DISABLE");
    _invitedText = Locale("USER_STATUS_INVITE_DONE");
}

void FriendCell::SetInfo(const FriendCard& inFriend, FriendPopup& inParent)
{
    StopAllRoutines();
    _parent = inParent;
    _platformId = inFriend.platformId;
    ShowTick(inParent.IsSelectedHeartFriend(_platformId));
    SetThumnail(inFriend.picture);
    TXT_userName->SetText(inFriend.nickname);

    const bool isInvitation = inParent.Action() == EFriendAction::INVITE;
    const bool isAvailable = !inFriend.isBlocking && !SecondsLeft();
    const bool hasLevel = !isInvitation && !inFriend.isBlocking;
    BTN_base_normal->SetActive(isAvailable);
    IMG_base_disable->SetActive(!isAvailable);
    IMG_userProfile->GetComponent<Image>()->SetAlpha(isAvailable ? 1 : 0.55f);
    TXT_userName->sceneObject().rectTransform().SetAnchoredPosition(
        {0, isInvitation && isAvailable ? -38.f : -26.f});
    TXT_userLevel->SetEnabled(hasLevel);
    TXT_userStatus->SetEnabled(!hasLevel && !isAvailable);
    if (hasLevel && isAvailable)
        TXT_userLevel->SetText(inFriend.level);
    else if (hasLevel)
        StartRoutine(Co_Timer());
    else if (!isAvailable)
        TXT_userStatus->SetText(inFriend.isBlocking ? _blockingText : _invitedText);
}

void FriendCell::SetThumnail(const std::string& inUrl)
{
    IMG_userProfile->SetImage(inUrl);
}

void FriendCell::CheckSelect(bool inSelected)
{
    ShowTick(_parent->SelectHeartFriend(_platformId, inSelected) && inSelected);
    if (!isSelected)
        return;
    Transform& tick = IMG_select2->transform();
    Tween::KillAll(tick);
    tick.SetLocalScale({0.4f, 0.4f, 1});
    Tween::Scale(tick, 1, 0.2f).SetEase(EEase::OUT_BACK);
}

void FriendCell::ShowTick(bool inSelected)
{
    isSelected = inSelected;
    IMG_select1->SetActive(inSelected);
    IMG_select2->SetActive(inSelected);
}

std::optional<int> FriendCell::SecondsLeft() const
{
    using ServerDatas::Friend;
    constexpr struct {
        bool (Friend::*isAvailable)() const;
        TimeSpan (Friend::*timeLeft)() const;
    } CLOCKS[] = {{&Friend::IsAvailableHeartSend, &Friend::GetTimeSpan_AvailableHeartSend},
                  {&Friend::IsAvailableHeartRequest, &Friend::GetTimeSpan_AvailableHeartRequest},
                  {&Friend::IsAvailableInvite, &Friend::GetTimeSpan_AvailableInviteFriend}};
    const auto& clock = CLOCKS[int(_parent->Action())];
    const Friend* who = ServerModel::Instance().friend_set.Find(_platformId);
    if (!who || (who->*clock.isAvailable)())
        return std::nullopt;
    return int((who->*clock.timeLeft)() / 1s);
}

// At its end the cell stays grey, until it is filled again.
Routine FriendCell::Co_Timer()
{
    constexpr int HOUR = 3600, DAY = 24 * HOUR;
    while (const auto left = SecondsLeft()) {
        TXT_userLevel->SetText(*left < DAY ? TimeManager::GetTimeString(*left)
                                           : Text::Format("{0}{1} {2}{3}", *left / DAY, Locale("TIME_DAY"),
                                                          *left % DAY / HOUR, Locale("TIME_HOUR2")));
        co_await Seconds{1};
    }
    TXT_userLevel->SetText("00:00:00");
}
