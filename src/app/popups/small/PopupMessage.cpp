#include "app/popups/small/PopupMessage.h"
#include "engine/interface/Image.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ItemIdsData.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/rows/Notices.h"
#include "ui/PopupAttribute.h"
#include "ui/UrlImage.h"

POPUP(PopupMessage, .local_path = "Prefabs/UI/Popup/WorldMap/MessageBox/PopupMessage", .sync = false);

void PopupMessage::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("messageImage", messageImage)("title", title)("txtMsg", txtMsg)("txtRewardCount", txtRewardCount);
    f("rewardImg", rewardImg)("rewardObj", rewardObj)("contentBG", contentBG)("imageCDNBG", imageCDNBG);
}

void PopupMessage::PrevOpen()
{
    MrvPopup::PrevOpen();
    const auto message = GetParam<ServerStatics::Message>("msgStatic");
    title->SetText(ProjectExtensions::Locale(message.title));
    txtMsg->SetText(ProjectExtensions::Locale(message.msg));
    messageImage->sceneObject().SetActive(false);
    if (!ExtensionMethod::IsNullOrEmpty(message.img_link))
        return messageImage->SetImage(
            MRVCommon::AppendCDNUrl(message.img_link),
            {this, [this](bool inIsThere) { messageImage->sceneObject().SetActive(inIsThere); }});
    // The words take the place of the picture.
    for (RectTransform* part : {&title->sceneObject().rectTransform(), &contentBG->rectTransform()})
        part->SetOffsets({50, part->OffsetMin().y}, part->OffsetMax());
    imageCDNBG->SetActive(false);
}

std::string PopupMessage::TrimMessageText(std::string_view inMsg)
{
    const std::u16string text = Text::ToUtf16(inMsg);
    return text.size() <= MAX_PREVIEW_MSG_LENGTH
               ? std::string(inMsg)
               : Text::FromUtf16(text.substr(0, MAX_PREVIEW_MSG_LENGTH)) + "...";
}

void PopupMessage::LoadImage(std::string_view inItemIds)
{
    const ItemIdsData reward(inItemIds);
    const auto picture = reward.GetSpriteImage();
    if (!picture)
        return;
    rewardObj->SetActive(true);
    rewardImg->SetSprite(picture);
    txtRewardCount->SetText(std::to_string(reward.item_count));
}
