#include "app/popups/web/WebPage.h"
#include "base/Log.h"
#include "base/Text.h"
#include <pugixml.hpp>

namespace {
constexpr struct Tag {
    std::string_view name;
    WebPage::EKind kind;
} TAGS[] = {{"h1", WebPage::TITLE},    {"h2", WebPage::HEADING},      {"h3", WebPage::HEADING},
            {"p", WebPage::PARAGRAPH}, {"label", WebPage::PARAGRAPH}, {"li", WebPage::ITEM},
            {"a", WebPage::LINK},      {"input", WebPage::FIELD},     {"button", WebPage::SEND}};

/// Limits for pages that aren't as ours are: each block becomes a widget, and words are written into all
/// blocks around them. Our longest page has nine blocks, and none lies deeper than a link in a paragraph.
constexpr size_t MOST_BLOCKS = 1000, DEEPEST = 20;

/// "../x" stays as it is: the server sees to that.
std::string WholeAddress(const std::string& inBase, std::string_view inAddress)
{
    if (inAddress.find(':') < inAddress.find('/'))
        return std::string(inAddress);
    const size_t root = std::min(inBase.find('/', inBase.find("//") + 2), inBase.size());
    if (inAddress.starts_with('/'))
        return inBase.substr(0, root) + std::string(inAddress);
    return inBase.substr(0, std::max(inBase.rfind('/', inBase.find('?')), root)) + "/" +
           std::string(inAddress);
}

/// Walks through the page without calling itself: a page may be nested deeper than the stack is.
class Reader : public pugi::xml_tree_walker {
public:
    Reader(const std::string& inAddress, std::string_view inLanguage)
        : _address(inAddress), _language(inLanguage)
    {
    }

    bool for_each(pugi::xml_node& inNode) override
    {
        if (depth() > _skippedAt)
            return true;
        _skippedAt = NOWHERE;
        std::erase_if(_open, [&](const Open& inOpen) { return inOpen.depth >= depth(); });
        const std::string_view name = inNode.name(), language = inNode.attribute("lang").value();
        const auto tag = std::ranges::find(TAGS, name, &Tag::name);
        if (name == "script" || name == "style" || (!language.empty() && language != _language))
            _skippedAt = depth();
        else if (name == "form")
            _action = inNode.attribute("action").value();
        else if (tag != std::end(TAGS))
            Begin(tag->kind, inNode);
        else
            for (const Open& open : _open)
                Write(page.blocks[open.block].text, inNode.value());
        return page.blocks.size() <= MOST_BLOCKS && _open.size() <= DEEPEST;
    }

    WebPage page;

private:
    static constexpr int NOWHERE = INT32_MAX;
    /// A block that the present node lies in. The words of a link also belong to its paragraph.
    struct Open {
        size_t block;
        int depth;
    };

    void Begin(WebPage::EKind inKind, pugi::xml_node inElement)
    {
        const auto attribute = [&](const char* inName) { return inElement.attribute(inName).value(); };
        _open.push_back({page.blocks.size(), depth()});
        page.blocks.push_back({inKind, attribute("placeholder"),
                               WholeAddress(_address, inKind == WebPage::SEND ? _action : attribute("href")),
                               attribute("id"), attribute("name"), attribute("value")});
    }

    /// Blanks and line breaks count as one blank.
    static void Write(std::string& ioText, std::string_view inMore)
    {
        for (const char letter : inMore)
            if (!std::isspace(uint8_t(letter)))
                ioText += letter;
            else if (!ioText.empty() && ioText.back() != ' ')
                ioText += ' ';
    }

    const std::string& _address;
    const std::string_view _language;
    std::string _action;
    std::vector<Open> _open;
    int _skippedAt = NOWHERE;
};

// ---- Scripts

/// In a literal, each of these is written as a backslash and the letter at its place in ESCAPES.
constexpr std::string_view SPECIAL = "\"'\\\n\r", ESCAPES = "\"'\\nr";

std::string Literal(std::string_view inText)
{
    std::string literal = "\"";
    for (const char letter : inText) {
        const size_t special = SPECIAL.find(letter);
        literal += special == SPECIAL.npos ? std::string{letter} : std::string{'\\', ESCAPES[special]};
    }
    return literal + "\"";
}

/// Takes the words off the start of a script, if they stand there.
bool Take(std::string_view& ioScript, std::string_view inWords)
{
    ioScript = Text::Trim(ioScript);
    if (!ioScript.starts_with(inWords))
        return false;
    ioScript.remove_prefix(inWords.size());
    return true;
}

bool TakeLiteral(std::string_view& ioScript, std::string& outText)
{
    if (!Take(ioScript, "\""))
        return false;
    size_t i = 0;
    for (; i < ioScript.size() && ioScript[i] != '"'; ++i) {
        const size_t escape =
            ioScript[i] == '\\' && i + 1 < ioScript.size() ? ESCAPES.find(ioScript[++i]) : ESCAPES.npos;
        outText += escape == ESCAPES.npos ? ioScript[i] : SPECIAL[escape];
    }
    ioScript.remove_prefix(i);
    return Take(ioScript, "\"");
}
} // namespace

std::optional<WebPage> WebPage::Read(std::string_view inText, const std::string& inAddress,
                                     std::string_view inLanguage)
{
    pugi::xml_document document;
    if (!document.load_buffer(inText.data(), inText.size(), pugi::parse_default | pugi::parse_ws_pcdata))
        return std::nullopt;
    Reader reader(inAddress, inLanguage);
    if (!document.child("html").child("body").traverse(reader)) {
        Log::Error(Text::Format("{0} has more than {1} blocks, or {2} in each other", inAddress, MOST_BLOCKS,
                                DEEPEST));
        return std::nullopt;
    }
    for (Block& block : reader.page.blocks)
        block.text = Text::Trim(block.text);
    return reader.page.blocks.empty() ? std::nullopt : std::optional(reader.page);
}

std::string PageScript::Function(std::string_view inName, const Values& inValues)
{
    std::string script = Text::Format("function {0}() {{\n", inName);
    for (const auto& [id, value] : inValues)
        script += Text::Format("document.getElementById({0}).value = {1};\n", Literal(id), Literal(value));
    return script + "}\n";
}

PageScript::Values PageScript::Run(std::string_view inScript, std::string_view inCall)
{
    const std::string head = "function " + std::string(Text::Trim(inCall));
    std::string_view left = inScript.substr(std::min(inScript.find(head), inScript.size()));
    Values values;
    if (!Take(left, head) || !Take(left, "{"))
        return values;
    for (;;) {
        std::string id, value;
        if (!Take(left, "document.getElementById(") || !TakeLiteral(left, id) || !Take(left, ").value") ||
            !Take(left, "=") || !TakeLiteral(left, value) || !Take(left, ";"))
            return values;
        values.emplace_back(id, value);
    }
}
