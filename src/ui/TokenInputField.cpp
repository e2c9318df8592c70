#include "ui/TokenInputField.h"

COMPONENT(TokenInputField);

namespace {
constexpr std::string_view TOKEN = "-";
constexpr int GROUP = 4;

std::vector<std::string> CharactersOf(std::string_view inText)
{
    std::vector<std::string> characters;
    for (const char byte : inText) {
        if ((byte & 0xc0) != 0x80 || characters.empty())
            characters.emplace_back();
        characters.back() += byte;
    }
    return characters;
}
} // namespace

void TokenInputField::OnValudChanged(const std::string& inStr)
{
    const auto now = CharactersOf(inStr), before = CharactersOf(std::exchange(_lastString, inStr));
    if (now == before || now.size() < before.size())
        return;

    std::vector<std::string> grouped;
    int typed = 0;
    for (const std::string& each : now) {
        if (each == TOKEN)
            continue;
        grouped.push_back(each);
        if (++typed % GROUP == 0 && (CharacterLimit() == 0 || int(grouped.size()) < CharacterLimit()))
            grouped.emplace_back(TOKEN);
    }
    _lastString = Text::Join(grouped, "");
    const int caret = Caret();
    SetText(std::string(_lastString));
    // The caret stays behind what was typed, and behind the "-" that was put there.
    if (int(grouped.size()) == caret + 1 && grouped[size_t(caret)] == TOKEN)
        SetCaret(caret + 1);
}
