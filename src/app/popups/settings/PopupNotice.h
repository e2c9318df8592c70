#pragma once
#include "server/data/rows/Notices.h"
#include "ui/MRVBaseTableView.h"
#include "ui/MrvPopup.h"

/// What the popup and a row of the list have in common: a notice's words, a picture of it, and where it
/// leads.
class NoticeView : public Component {
public:
    void Show(const ServerStatics::Notice& inNotice);
    /// The image stays hidden until its picture has come.
    void ShowPicture(const std::string& inUrl);
    void OnLink() const;
    const ServerStatics::Notice& noticeInfo() const { return _notice; }

    void Fields(FieldList& f) override;

private:
    Ref<Image> _picture;
    Ref<Label> _title, _content;
    ServerStatics::Notice _notice;
    std::string _url;
};

/// One notice, as the world map shows it. Its parameter is "event_id", the notice's id as an int.
class PopupNotice : public MrvPopup {
public:
    void OnLink() const { _view->OnLink(); }
    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;

private:
    Ref<NoticeView> _view;
    Ref<SceneObject> IMG_check;
    Ref<Button> BTN_update, BTN_dontToday;
    Ref<Label> TXT_update;
};

/// A row of the settings' list of notices; a tap follows its link.
class PrefabSettingNoticeCell : public MRVVerticalTableViewCell, public ButtonListener {
public:
    /// With the notice's id.
    void Reset(int key);
    void SetThumnail(const std::string& url) { GetComponent<NoticeView>()->ShowPicture(url); }
    void OnLink() const { GetComponent<NoticeView>()->OnLink(); }
    void OnButtonEvent(Ref<Button> inButton) override;
};

class PopupSettingNoticeTableView : public MRVVerticalTableView {
public:
    /// Takes the notices that are current for the settings.
    void SetInfo();
    const std::vector<int>& noticeList() const { return _noticeList; }

protected:
    void ResetCell(int inLine, int inPlace, MRVBaseTableViewCell& inCell) override;

private:
    std::vector<int> _noticeList;
};
