#include "events/rewards/PopupCommonReward.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ItemIdsData.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/PopupAttribute.h"

POPUP(PopupCommonReward, .local_path = "Prefabs/UI/Popup/Common/PopupCommonReward");

using ProjectExtensions::Locale;

namespace {
/// For one to four pictures: how far apart they stand, and how large.
constexpr struct {
    float step, scale;
} ROWS[] = {{0, 1}, {120, 1}, {110, 1}, {90, 0.8f}};
} // namespace

void PopupCommonReward::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("OBJ_rewardPos", OBJ_rewardPos)("OBJ_title", OBJ_title)("BTN_confirm", BTN_confirm);
    f("TXT_content", TXT_content)("TXT_title", TXT_title)("TXT_confirm", TXT_confirm);
}

void PopupCommonReward::PrevOpen()
{
    MrvPopup::PrevOpen();
    Publish(MessageDepth{"Heart,Cash", sortingLayerName(), sortingOrder() + 1, false});
    TXT_content->SetText(_param.Get("text", TXT_content->GetText()));
    TXT_confirm->SetText(Locale("BT_ACCEPT"));
    OBJ_title->SetActive(true);
    TXT_title->SetText(_param.Get("titleText", Locale("POPUP_COMMON_REWARD_TITLE")));
    SetReward();
}

void PopupCommonReward::SetReward()
{
    if (!HasParam("item_ids"))
        return;
    const auto items = ItemIdsData::ParseItemIDs(GetParam<std::string>("item_ids"));
    const size_t count = items.size();
    const bool fits = count <= std::size(ROWS);
    const auto row = ROWS[fits ? count - 1 : 0];
    std::string sentence = fits ? Locale(Text::Format("POPUP_COMMON_REWARD_CONTENT_{0}", count)) : "";
    for (size_t i = 0; i < count; ++i) {
        SceneObject& picture = SceneObject::CreateRect(Text::Format("reward_{0}", i), OBJ_rewardPos);
        picture.AddComponent<Image>().SetSprite(items[i].GetSpriteImage());
        picture.rectTransform().SetAnchoredPosition({row.step * (float(i) - float(count - 1) / 2), 0});
        picture.transform().SetLocalScale({row.scale, row.scale, 1});
        const std::string number = i == 0 ? "" : std::to_string(i);
        sentence = Text::Replace(sentence, "[item_name" + number + "]", items[i].name());
        sentence = Text::Replace(sentence, "[item_count" + number + "]",
                                 Text::Format("{0:N0}", items[i].item_count));
    }
    if (fits)
        TXT_content->SetText(sentence);
}

void PopupCommonReward::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == BTN_confirm)
        Close();
}

void PopupCommonReward::PostClose()
{
    Publish(MessagePop{"Heart,Cash"});
}
