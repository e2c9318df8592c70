#pragma once
#include "ui/MrvPopup.h"

class Image;
class UrlImage;

/// A message at full length, with its picture. Its parameters: "msgStatic", a `ServerStatics::Message`, and
/// if there is one "msgData", the player's `ServerDatas::Message`.
class PopupMessage : public MrvPopup {
public:
    static constexpr size_t MAX_PREVIEW_MSG_LENGTH = 30;
    static std::string TrimMessageText(std::string_view inMsg);
    /// Shows what comes with it: "3:3011:2".
    void LoadImage(std::string_view inItemIds);

    void OnButtonEvent(Ref<Button>) override { Exit(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<UrlImage> messageImage;
    Ref<Label> title, txtMsg, txtRewardCount;
    Ref<Image> rewardImg;
    Ref<SceneObject> rewardObj, contentBG, imageCDNBG;
};
