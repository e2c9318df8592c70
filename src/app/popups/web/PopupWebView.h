#pragma once
#include "ui/MrvPopup.h"

class WebView;

/// One of our web pages over the whole screen, with a bar below it to close it. It also closes when the app
/// goes to the background, unless there is something to write on it.
class PopupWebView : public MrvPopup {
public:
    /// Texts: the address; a script for the page, and the call of it that is made when the page is there.
    enum class EParam { S_URL, S_JAVASCRIPT, S_JAVASCRIPT_FUNCTION };

    /// isTopLayer: above all cameras.
    static void OpenPopup(const std::string& url, bool isTopLayer);

    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void OnPause(bool inIsPaused) override;

private:
    void OnWebviewLoadComplete(bool inIsSuccess, const std::string& inErrorMessage);
    void OnWebviewShouldClose() { Close(); }

    Ref<WebView> _webView;
    Ref<Button> BTN_right;
    Ref<Label> TXT_loading;
};
