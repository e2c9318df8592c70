#include "ui/TokenInputField.h"

COMPONENT(TokenInputField);

namespace {
constexpr char TOKEN = '-';
constexpr int GROUP = 4;
} // namespace

void TokenInputField::OnValudChanged(const std::string& inStr)
{
    if (inStr == _lastString)
        return;
    const bool isDeletion = inStr.size() < _lastString.size();
    _lastString = inStr;
    if (isDeletion)
        return;

    std::string grouped;
    int typed = 0;
    for (const char each : inStr) {
        if (each == TOKEN)
            continue;
        grouped += each;
        if (++typed % GROUP == 0 && (CharacterLimit() == 0 || int(grouped.size()) < CharacterLimit()))
            grouped += TOKEN;
    }
    _lastString = grouped;
    const int caret = Caret();
    SetText(grouped);
    // It stays behind what was typed, so also behind a "-" that came after it.
    if (int(grouped.size()) == caret + 1 && grouped[size_t(caret)] == TOKEN)
        SetCaret(caret + 1);
}
