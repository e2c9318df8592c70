#include "app/popups/settings/PopupNotice.h"
#include "app/scenes/AppManager.h"
#include "crosspromo/Links.h"
#include "engine/Device.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "storage/UrlImageLoader.h"
#include "ui/PopupAttribute.h"

using ExtensionMethod::IsNullOrEmpty;
using ProjectExtensions::Locale;
using ServerStatics::Notice;

COMPONENT(NoticeView);
POPUP(PopupNotice, .local_path = "Prefabs/UI/Popup/WorldMap/PopupNotice");
COMPONENT(PrefabSettingNoticeCell);
COMPONENT(PopupSettingNoticeTableView);

namespace {
/// An empty one when there is none.
Notice NoticeWith(int inId)
{
    const Notice* notice = Statics::Instance().notice.Find(inId);
    return notice ? *notice : Notice();
}

/// Whoever writes a notice doesn't see how much room it has.
void MakeRoom(Label& ioLabel)
{
    constexpr float LEAST_SIZE = 10;
    while (ioLabel.FittingCharacterCount() < ioLabel.CharacterCount() && ioLabel.Style().size > LEAST_SIZE)
        ioLabel.SetFontSize(ioLabel.Style().size - 1);
}
} // namespace

void NoticeView::Fields(FieldList& f)
{
    f("picture", _picture)("title", _title)("content", _content);
}

void NoticeView::Show(const Notice& inNotice)
{
    _notice = inNotice;
    _title->SetText(Text::Replace(Locale(_notice.title), "\\n", "\n"));
    _content->SetText(Text::Replace(Locale(_notice.content), "\\n", "\n"));
}

void NoticeView::ShowPicture(const std::string& inUrl)
{
    _url = inUrl;
    _picture->SetEnabled(false);
    // A row may show another notice by the time that the picture comes.
    const auto show = [this](const std::string& inFrom, const Asset<Texture>& inTexture) {
        if (inFrom != _url || !inTexture)
            return;
        _picture->SetSprite(Sprite::Of(inTexture));
        _picture->SetEnabled(true);
    };
    if (!IsNullOrEmpty(_url))
        MRVFramework::UrlImageLoader::Instance().GetImage(_url, {this, show});
}

void NoticeView::OnLink() const
{
    if (_notice.btn_sub == "BT_UPDATE")
        AppManager::GoToMarket();
    else if (_notice.bt_link.find("http") != std::string::npos)
        Device::OpenAddress(_notice.bt_link);
    else
        CrossPromotion::FollowLink(_notice.bt_link);
}

// ---- The popup

void PopupNotice::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("view", _view)("IMG_check", IMG_check)("BTN_update", BTN_update)("BTN_dontToday", BTN_dontToday);
    f("TXT_update", TXT_update);
}

void PopupNotice::PrevOpen()
{
    MrvPopup::PrevOpen();
    IMG_check->SetActive(false);
    const Notice notice = NoticeWith(GetParam<int>("event_id"));
    BTN_update->sceneObject().SetActive(!IsNullOrEmpty(notice.btn_sub));
    TXT_update->SetText(Locale(notice.btn_sub));
    _view->Show(notice);
    for (const auto& label : sceneObject().GetComponentsBelow<Label>())
        MakeRoom(*label);
    _view->ShowPicture(notice.web_img_url);
}

void PopupNotice::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == BTN_update)
        return OnLink();
    if (inButton == BTN_dontToday) {
        Notice::RegistDontShowAgain(_view->noticeInfo().id);
        IMG_check->SetActive(true);
    }
    Close();
}

// ---- The list

void PrefabSettingNoticeCell::Reset(int key)
{
    const Notice notice = NoticeWith(key);
    GetComponent<NoticeView>()->Show(notice);
    SetThumnail(notice.image_icon);
    sceneObject().Find("arrow")->SetActive(!IsNullOrEmpty(notice.bt_link));
}

void PrefabSettingNoticeCell::OnButtonEvent(Ref<Button>)
{
    if (!IsNullOrEmpty(GetComponent<NoticeView>()->noticeInfo().bt_link))
        OnLink();
}

// By the server's clock, but in the device's own zone.
void PopupSettingNoticeTableView::SetInfo()
{
    const DateTime now = ServerModel::Instance().serverTime() + (DateTime::Now() - DateTime::UtcNow());
    _noticeList.clear();
    for (const auto& [id, notice] : Statics::Instance().notice)
        if (Notice::CheckEvent(now, id, Notice::setting))
            _noticeList.push_back(id);
    SetTotalCellCount(int(_noticeList.size()));
}

void PopupSettingNoticeTableView::ResetCell(int, int, MRVBaseTableViewCell& inCell)
{
    static_cast<PrefabSettingNoticeCell&>(inCell).Reset(_noticeList[size_t(inCell.cellIndex)]);
}
