#pragma once
#include "base/Event.h"
#include "engine/input/Input.h"
#include "engine/interface/Label.h"
#include "engine/interface/Widget.h"

class InputField;

/// Hears the input fields on its object and below it, unless a listener nearer to them does.
class InputFieldListener {
public:
    /// Editing of the field has ended.
    virtual void OnInputFieldEnd(Ref<InputField> inField) = 0;
};

/// A line of text to be typed. The object "label" shows it, the object "placeholder" is seen while it is
/// empty. Editing begins with a tap and ends with the enter or back key, or with a press beside the field.
class InputField : public Widget, public ClickListener {
public:
    const std::string& GetText() const { return _text; }
    /// Cuts it to the limit; tells everybody when it changes.
    void SetText(std::string_view inText);
    /// The same, and tells nobody.
    void SetTextSilently(std::string_view inText);
    Event<const std::string&> Changed;

    /// Whether any field is being edited.
    static bool IsTyping();
    bool HasFocus() const;
    /// Begins editing, with the caret at the end.
    void Focus();
    void EndEditing();
    Event<const std::string&> Ended;

    /// Characters, not bytes; 0 is no limit.
    int CharacterLimit() const { return _characterLimit; }
    void SetCharacterLimit(int inLimit) { _characterLimit = inLimit; }
    /// How many characters stand before the caret.
    int Caret() const { return _caret; }
    void SetCaret(int inCaret);

    void Fields(FieldList& f) override;
    void Draw(Painter& inPainter, const Look& inLook) override;
    void OnPointerClick(const Pointer& inPointer) override;

protected:
    void OnCreate() override;
    void OnUpdate() override;
    void OnHide() override;

private:
    void Edit(EKey inKey);
    /// Puts a text in the place of the characters between the two.
    void Replace(int inFrom, int inTo, std::string_view inText);
    void Show();
    /// What the input method is putting together at the caret.
    std::string_view Composition() const;

    std::string _text;
    Ref<Label> _label;
    Ref<SceneObject> _placeholder;
    int _characterLimit = 0, _caret = 0;
    /// Where the label stands as long as it needn't move to keep the caret in sight.
    float _labelX = 0;
};
