#include "tools/editor/MTPopupLayer.h"
#include "engine/interface/Label.h"

COMPONENT(MTPopupLayer);
COMPONENT(MTPopupTwoButton);

void MTPopupLayer::Fields(FieldList& f)
{
    f("PopupTwoButton", _popupTwoButton);
}

void MTPopupLayer::OpenTwoButtonPopup(std::string_view inTitle, Callback<bool> inCallback)
{
    Clear();
    _popupTwoButton->sceneObject().SetActive(true);
    _popupTwoButton->Init(inTitle, {this, [=, this](bool isYes) {
                                        inCallback(isYes);
                                        Clear();
                                    }});
}

void MTPopupTwoButton::Fields(FieldList& f)
{
    f("question", _txtTitle);
}

void MTPopupTwoButton::Methods(MethodList& m)
{
    m("OnButtonClicked", &MTPopupTwoButton::OnButtonClicked);
}

void MTPopupTwoButton::Init(std::string_view inTitle, Callback<bool> inCallback)
{
    _txtTitle->SetText(inTitle);
    _callback = std::move(inCallback);
}
