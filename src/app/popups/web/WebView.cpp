#include "app/popups/web/WebView.h"
#include "app/services/ELanguage.h"
#include "engine/Device.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/InputField.h"
#include "engine/interface/ScrollView.h"
#include "engine/interface/Stack.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/ProjectExtensions.h"

COMPONENT(WebView);

void WebView::Fields(FieldList& f)
{
    f("list", _list)("spinner", _spinner)("patterns", _patterns);
}

void WebView::SetInsets(int inTop, int inLeft, int inBottom, int inRight)
{
    const auto canvas = sceneObject().GetComponentAbove<Canvas>();
    const RectTransform& whole = canvas->sceneObject().rectTransform();
    const float units = whole.Size().y / canvas->PixelsOf(whole).height;
    sceneObject().rectTransform().SetOffsets(Vec2(float(inLeft), float(inBottom)) * units,
                                             Vec2(float(inRight), float(inTop)) * -units);
}

// ---- Loading

void WebView::Load(const std::string& inAddress)
{
    Open(HttpRequest::Get(inAddress), inAddress);
}

void WebView::Open(HttpRequest inRequest, const std::string& inAddress)
{
    StopAllRoutines();
    StartRoutine(Co_Open(std::move(inRequest), inAddress));
}

// When it fails the page before stays, with what the player has typed.
Routine WebView::Co_Open(HttpRequest inRequest, std::string inAddress)
{
    _spinner->SetActive(true);
    co_await inRequest;
    _spinner->SetActive(false);
    if (!inRequest.Error().empty())
        co_return OnLoadComplete(false, inRequest.Error());
    // As with the game's own texts, whoever doesn't read Korean gets English.
    const bool isKorean = ELanguage::ToString(Device::Language()) == ELanguage::ko;
    const auto page = WebPage::Read(inRequest.Body(), inAddress, isKorean ? ELanguage::ko : ELanguage::en);
    if (!page)
        co_return OnLoadComplete(false, ProjectExtensions::Locale("E_WEB_PAGE_UNREADABLE"));

    SceneObject& content = _list->Content().sceneObject();
    while (content.ChildCount() > 0)
        content.Child(0).DestroyNow();
    _fields.clear();
    for (const WebPage::Block& block : page->blocks)
        Show(block);
    content.GetComponent<Stack>()->Arrange();
    _list->SetNormalizedPosition({0, 1});
    OnLoadComplete(true, "");
}

void WebView::Show(const WebPage::Block& inBlock)
{
    SceneObject& object = _patterns[inBlock.kind]->Copy(&_list->Content().sceneObject());
    object.SetActive(true);
    if (!inBlock.id.empty())
        object.SetName(inBlock.id);
    // The label of a field is its placeholder.
    object.GetComponentBelow<Label>()->SetText(inBlock.text);
    if (const auto field = object.GetComponent<InputField>()) {
        field->SetText(inBlock.value);
        _fields.emplace_back(inBlock, field);
    }
    if (const auto button = object.GetComponent<Button>())
        button->Clicked.Add(this, [=, this] {
            inBlock.kind == WebPage::SEND ? Send(inBlock.address) : Follow(inBlock.address);
        });
}

// ---- What the page can do

void WebView::Follow(const std::string& inAddress)
{
    if (inAddress == "close:")
        OnShouldClose();
    else if (inAddress.starts_with("http://") || inAddress.starts_with("https://"))
        Load(inAddress);
}

void WebView::Send(const std::string& inAddress)
{
    using ExtensionMethod::Escape;
    // The form is on its way already.
    if (_spinner->IsActiveSelf())
        return;
    std::vector<std::string> form;
    for (const auto& [block, field] : _fields)
        form.push_back(Escape(block.name) + "=" + Escape(field->GetText()));
    Open(HttpRequest::Post(inAddress, Text::Join(form, "&")), inAddress);
}

void WebView::EvaluateJavaScript(std::string_view inCall)
{
    for (const auto& [id, value] : PageScript::Run(_script, inCall))
        for (const auto& [block, field] : _fields)
            if (block.id == id)
                field->SetText(value);
}
