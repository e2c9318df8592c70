#include "worldmap/missions/PopupAllClear.h"
#include "app/popups/small/AppReview.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "ui/PopupAttribute.h"

POPUP(PopupAllClear, .local_path = "Prefabs/UI/Popup/Common/PopupAllClear");

void PopupAllClear::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("_btnYes", _btnYes)("_btnLater", _btnLater)("_btnConfirm", _btnConfirm)("_textDesc", _textDesc);
}

void PopupAllClear::PrevOpen()
{
    MrvPopup::PrevOpen();
    const bool isOld =
        MRVCommon::CheckVersion(MRVCommon::CLIENT_VERSION(), MRVCommon::LatestMarketVersion()) == -1;
    _textDesc->SetText(
        ProjectExtensions::Locale(isOld ? "POPUP_ALL_CLEAR_UPDATE_DESC" : "POPUP_ALL_CLEAR_DESC"));
    _btnYes->sceneObject().SetActive(isOld);
    _btnLater->sceneObject().SetActive(isOld);
    _btnConfirm->sceneObject().SetActive(!isOld);
}

void PopupAllClear::OnYes()
{
    AppReview::OpenMarket();
}
