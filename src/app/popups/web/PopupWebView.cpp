#include "app/popups/web/PopupWebView.h"
#include "app/popups/SimplePopup.h"
#include "app/popups/web/WebView.h"
#include "engine/draw/Screen.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "ui/PopupManager.h"

POPUP(PopupWebView, .local_path = "Prefabs/UI/Popup/WorldMap/PopupWebView");

void PopupWebView::OpenPopup(const std::string& url, bool isTopLayer)
{
    const auto created = Callback<MrvPopup&>::Free([=](MrvPopup& inPopup) {
        if (isTopLayer)
            inPopup.SetViewCamera(nullptr);
    });
    PopupManager::Instance().Show<PopupWebView>(created, {}, {{EParam::S_URL, url}});
}

void PopupWebView::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("_webView", _webView)("BTN_right", BTN_right)("TXT_loading", TXT_loading);
}

void PopupWebView::PrevOpen()
{
    MrvPopup::PrevOpen();
    TXT_loading->SetText(ProjectExtensions::Locale("LOADING_WEB_PAGE"));
    const auto url = GetParam<std::string>(EParam::S_URL);
    if (url.empty()) {
        // Closes first: a popup that closes takes those above it with it, and the alert would be one of them.
        Close();
        return SimplePopup::Alert("URL is null");
    }
    _webView->SetInsets(0, 0, int(float(Screen::Height()) / 640 * 96), 0);
    _webView->OnLoadComplete.Add(this, &PopupWebView::OnWebviewLoadComplete);
    _webView->OnShouldClose.Add(this, &PopupWebView::OnWebviewShouldClose);
    _webView->Load(url);
    _webView->AddJavaScript(GetParam<std::string>(EParam::S_JAVASCRIPT));
}

void PopupWebView::OnWebviewLoadComplete(bool inIsSuccess, const std::string& inErrorMessage)
{
    TXT_loading->sceneObject().SetActive(!inIsSuccess);
    if (inIsSuccess)
        _webView->EvaluateJavaScript(GetParam<std::string>(EParam::S_JAVASCRIPT_FUNCTION));
    else
        TXT_loading->SetText(inErrorMessage);
}

// The buttons of a page come here as well.
void PopupWebView::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton != BTN_right)
        return;
    _webView->Hide();
    Close();
}

void PopupWebView::OnPause(bool inIsPaused)
{
    // Whoever looks something up in another window goes on with his letter.
    if (!inIsPaused || _webView->HasForm())
        return;
    _webView->Hide();
    CloseWithoutClosingAnimation();
}
