#pragma once
#include "app/popups/web/WebPage.h"
#include "base/Event.h"
#include "engine/SceneObject.h"
#include "engine/network/HttpRequest.h"

class InputField;
class ScrollView;

/// Shows a `WebPage` with the game's own widgets, follows its links and sends its form. A link to "close:"
/// asks to close.
class WebView : public Component {
public:
    /// The pixels that it leaves free at the edges of the screen.
    void SetInsets(int inTop, int inLeft, int inBottom, int inRight);
    void Load(const std::string& inAddress);
    /// For `EvaluateJavaScript`: see `PageScript`.
    void AddJavaScript(std::string_view inScript) { _script += inScript; }
    void EvaluateJavaScript(std::string_view inCall);
    void Hide() { sceneObject().SetActive(false); }
    /// Whether the player can write something on the page.
    bool HasForm() const { return !_fields.empty(); }

    /// For each page: whether it is shown, and else why not.
    Event<bool, const std::string&> OnLoadComplete;
    Event<> OnShouldClose;

    void Fields(FieldList& f) override;

private:
    void Open(HttpRequest inRequest, const std::string& inAddress);
    Routine Co_Open(HttpRequest inRequest, std::string inAddress);
    void Show(const WebPage::Block& inBlock);
    void Follow(const std::string& inAddress);
    void Send(const std::string& inAddress);

    Ref<ScrollView> _list;
    Ref<SceneObject> _spinner;
    /// What each kind of block is a copy of.
    std::vector<Ref<SceneObject>> _patterns;

    std::string _script;
    std::vector<std::pair<WebPage::Block, Ref<InputField>>> _fields;
};
