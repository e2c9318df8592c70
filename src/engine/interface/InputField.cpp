#include "engine/interface/InputField.h"
#include "engine/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/interface/Canvas.h"

COMPONENT(InputField);

namespace {
constexpr float CARET_WIDTH = 2, BLINKS_PER_SECOND = 1;

Ref<InputField> FOCUSED;

// Characters are code points; a Korean syllable is one.
bool IsFirstByte(char inByte)
{
    return (inByte & 0xc0) != 0x80;
}
int LengthOf(std::string_view inText)
{
    return int(std::count_if(inText.begin(), inText.end(), IsFirstByte));
}
size_t ByteOf(std::string_view inText, int inCharacter)
{
    size_t byte = 0;
    while (byte < inText.size() && (!IsFirstByte(inText[byte]) || inCharacter-- > 0))
        ++byte;
    return byte;
}
} // namespace

void InputField::Fields(FieldList& f)
{
    Widget::Fields(f);
    f("text", _text)("label", _label)("placeholder", _placeholder)("limit", _characterLimit);
}

void InputField::OnCreate()
{
    TextStyle style = _label->Style();
    style.hasTags = style.wraps = false;
    _label->SetStyle(style);
    _labelX = _label->sceneObject().rectTransform().AnchoredPosition().x;
    Show();
}

void InputField::OnHide()
{
    Widget::OnHide();
    EndEditing();
}

// ---- The text

void InputField::SetText(std::string_view inText)
{
    const std::string before = _text;
    SetTextSilently(inText);
    if (_text != before)
        Changed(_text);
}

void InputField::SetTextSilently(std::string_view inText)
{
    _text = _characterLimit > 0 ? inText.substr(0, ByteOf(inText, _characterLimit)) : inText;
    SetCaret(_caret);
}

void InputField::SetCaret(int inCaret)
{
    _caret = std::clamp(inCaret, 0, LengthOf(_text));
    Show();
}

void InputField::Replace(int inFrom, int inTo, std::string_view inText)
{
    const int room = _characterLimit > 0 ? _characterLimit - LengthOf(_text) + inTo - inFrom : INT32_MAX;
    inText = inText.substr(0, ByteOf(inText, std::max(room, 0)));
    std::string text = _text;
    text.replace(ByteOf(_text, inFrom), ByteOf(_text, inTo) - ByteOf(_text, inFrom), inText);
    if (text == _text)
        return;
    _text = std::move(text);
    SetCaret(inFrom + LengthOf(inText));
    Changed(_text);
}

// ---- Editing

bool InputField::IsTyping()
{
    return bool(FOCUSED);
}

bool InputField::HasFocus() const
{
    return FOCUSED.Get() == this;
}

void InputField::Focus()
{
    if (HasFocus() || !CanBeUsed())
        return;
    if (FOCUSED)
        FOCUSED->EndEditing();
    FOCUSED = this;
    SetCaret(INT32_MAX);
    Input::BeginText(sceneObject().GetComponentAbove<Canvas>()->PixelsOf(sceneObject().rectTransform()));
}

void InputField::EndEditing()
{
    if (!HasFocus())
        return;
    Replace(_caret, _caret, Input::TakeComposition());
    FOCUSED = nullptr;
    Input::EndText();
    Show();
    Ended(_text);
    if (const auto listener = sceneObject().GetComponentAbove<InputFieldListener>())
        listener->OnInputFieldEnd(this);
}

void InputField::OnPointerClick(const Pointer& inPointer)
{
    if (!CanBeUsed())
        return;
    // The syllable stays where it was written.
    if (!Input::Composition().empty())
        EndEditing();
    Focus();
    const auto canvas = sceneObject().GetComponentAbove<Canvas>();
    SetCaret(_label->Layout().CharacterAt(canvas->PointOn(_label->transform(), inPointer.position)));
}

void InputField::OnUpdate()
{
    if (!HasFocus())
        return;
    for (const Input::Typed& typed : Input::Typing()) {
        if (!HasFocus())
            return;
        if (typed.text.empty())
            Edit(typed.key);
        else
            Replace(_caret, _caret, typed.text);
    }
    for (const Touch& touch : Input::Touches()) {
        const auto touched = Pointers::ObjectUnder(touch.fingerId);
        const bool isBeside = !touched || (touched != &sceneObject() && !touched->IsBelow(sceneObject()));
        if (touch.phase == ETouchPhase::BEGAN && isBeside)
            return EndEditing();
    }
    Show();
}

void InputField::Edit(EKey inKey)
{
    switch (inKey) {
    case EKey::BACKSPACE:
        return Replace(std::max(_caret - 1, 0), _caret, {});
    case EKey::DELETE:
        return Replace(_caret, std::min(_caret + 1, LengthOf(_text)), {});
    case EKey::LEFT:
        return SetCaret(_caret - 1);
    case EKey::RIGHT:
        return SetCaret(_caret + 1);
    case EKey::HOME:
        return SetCaret(0);
    case EKey::END:
        return SetCaret(INT32_MAX);
    case EKey::ENTER:
    case EKey::KEYPAD_ENTER:
    case EKey::BACK:
        return EndEditing();
    default:
        return;
    }
}

// ---- Its look

std::string_view InputField::Composition() const
{
    return HasFocus() ? std::string_view(Input::Composition()) : std::string_view();
}

void InputField::Show()
{
    const size_t caret = ByteOf(_text, _caret);
    if (const auto composition = Composition(); composition.empty())
        _label->SetText(_text);
    else
        _label->SetText(_text.substr(0, caret).append(composition).append(_text, caret));
    if (_placeholder)
        _placeholder->SetActive(_label->GetText().empty());

    // A text too long for the field moves so far that the caret stays in sight.
    RectTransform& rect = _label->sceneObject().rectTransform();
    const Rect box = rect.Bounds();
    const float caretX = HasFocus() ? _label->Layout().CaretAt(_caret + LengthOf(Composition())).x : box.x;
    const float inSight = std::clamp(caretX, box.x, box.x + box.width);
    rect.SetAnchoredPosition({_labelX + inSight - caretX, rect.AnchoredPosition().y});
}

void InputField::Draw(Painter& inPainter, const Look& inLook)
{
    if (!HasFocus())
        return;
    const TextLayout& layout = _label->Layout();
    const Matrix space = inLook.Space(_label->transform());
    const int composed = LengthOf(Composition());
    const Vec2 from = layout.CaretAt(_caret), to = layout.CaretAt(_caret + composed);
    if (composed > 0)
        inPainter.Quad(space, {from.x, from.y - CARET_WIDTH, to.x - from.x, CARET_WIDTH}, _label->GetColor());
    if (std::fmod(Clock::Real() * BLINKS_PER_SECOND, 1) < 0.5)
        inPainter.Quad(space, {to.x, to.y, CARET_WIDTH, layout.LineHeightAt(_caret + composed)},
                       _label->GetColor());
}
