#pragma once
#include "engine/interface/InputField.h"

/// Binds an input field of the editor to methods of its panel, as "calls" binds a button:
///
///     <MTField caption="Popcorn" ends="OnPopcornCountValueChanged"/>
///
/// "changes" is called with each key, "ends" when editing ends and the text was changed meanwhile: who only
/// tabs through a panel changes nothing. Panels fill their fields silently.
class MTField : public Component {
public:
    /// What is being typed counts now.
    static void EndEditing();
    static bool IsTyping() { return bool(Focused()); }

    /// Its text is news to the level: the next end of editing counts, also if nothing is typed.
    void MarkChanged() { _isChanged = true; }

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    static Ref<InputField> Focused();
    void Call(std::string_view inMethod) const;

    std::string _caption, _hint, _changes, _ends;
    bool _isChanged = false;
};

/// What the editor's fields hold.
namespace MTText {
/// -1 for an empty text, and with a red line for one that is no integer.
int CheckNumberValueValid(std::string_view inText);
/// "3,x,5" holds 3 and 5.
std::vector<int> NumbersIn(std::string_view inText);
/// "3,5"
std::string ListOf(const std::vector<int>& inNumbers);
/// Split at commas; an empty last one doesn't count.
std::vector<std::string> ItemsOf(std::string_view inText);
/// One more for such a list.
void Append(std::string& ioList, std::string_view inItem);
} // namespace MTText
