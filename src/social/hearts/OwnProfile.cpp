#include "social/hearts/OwnProfile.h"
#include "app/popups/SimplePopup.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "social/platform/SNSKakao.h"
#include "ui/UrlImage.h"

COMPONENT(OwnProfile);

void OwnProfile::Fields(FieldList& f)
{
    f("OBJ_MyProfile", OBJ_MyProfile)("OBJ_guest", OBJ_guest)("IMG_msgOn", IMG_msgOn)("IMG_msgOff",
                                                                                      IMG_msgOff);
    f("IMG_myProfile", IMG_myProfile)("TXT_myProfile", TXT_myProfile)("TXT_myName", TXT_myName);
    f("TXT_myLevel", TXT_myLevel)("TXT_msgOnOff", TXT_msgOnOff)("m_spine_profile", m_spine_profile);
    f("m_spine_hand", m_spine_hand);
}

// A guest has no setting. Stored as "off", it would keep his first friends from writing to him.
void OwnProfile::Show()
{
    const bool isGuest = SNS::Instance->isGuest();
    OBJ_MyProfile->SetActive(!isGuest);
    OBJ_guest->SetActive(isGuest);
    TXT_myProfile->SetText(
        ProjectExtensions::Locale(isGuest ? "POPUP_HEARTBOX_PROFILE_LOGIN" : "POPUP_HEARTBOX_PROFILE"));
    if (isGuest)
        return;
    const ServerModel& model = ServerModel::Instance();
    RefreshMessageBlock(false);
    IMG_myProfile->SetImage(SNS::Instance->me()->thumbnail());
    TXT_myName->SetText(model.user_info->GetNickname());
    TXT_myLevel->SetText(Text::Format("LEVEL {0}", model.currentStage()));
}

void OwnProfile::SetMoving(bool inIsMoving)
{
    for (const auto& figure : {m_spine_profile, m_spine_hand})
        figure->SetTimeScale(inIsMoving ? 1 : 0);
}

void OwnProfile::RefreshMessageBlock(bool bShowPopup)
{
    const bool isAllowed = SNS::Instance->me()->allowedMessage();
    IMG_msgOn->SetActive(isAllowed);
    IMG_msgOff->SetActive(!isAllowed);
    TXT_msgOnOff->SetText(isAllowed ? "ON" : "OFF");

    auto& data = ServerModel::Instance().user_data;
    if (ExtensionMethod::IntValue(data->msg_blocked) != int(isAllowed)) {
        if (bShowPopup)
            OnCallbackSendMessageBlock(false);
        return;
    }
    data.Edit().SetStatusMsgBlock(!isAllowed);
    const ServerCall call = Server::register_msg_block(!isAllowed);
    bShowPopup ? call.SendBehindSpinner({this, &OwnProfile::OnCallbackSendMessageBlock}) : call.Send();
}

void OwnProfile::OnTouchMsgBlockButton()
{
    SNSKakao* messenger = SNSKakao::Current();
    if (!messenger)
        return;
    // An earlier question may have failed, and then this still listens for its answer.
    messenger->OnChangedMessageStatus.Remove(this, &OwnProfile::RefreshStatus);
    messenger->OnChangedMessageStatus.Add(this, &OwnProfile::RefreshStatus);
    messenger->ShowMessageBlockDialog();
}

void OwnProfile::RefreshStatus(bool)
{
    SNS::Instance->OnChangedMessageStatus.Remove(this, &OwnProfile::RefreshStatus);
    RefreshMessageBlock(true);
}

void OwnProfile::OnCallbackSendMessageBlock(bool)
{
    if (SNS::Instance->me()->allowedMessage())
        SimplePopup::Alert("POPUP_KAKAO_MSG_ALLOW_CONTENT", {}, {.titleText = "POPUP_KAKAO_MSG_ALLOW_TITLE"});
    else
        SimplePopup::Alert("POPUP_KAKAO_MSG_DENY_CONTENT", {}, {.titleText = "POPUP_KAKAO_MSG_DENY_TITLE"});
}
