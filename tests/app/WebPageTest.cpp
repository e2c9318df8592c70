#include "app/popups/web/WebPage.h"
#include "base/HeardLog.h"
#include "base/Text.h"
#include "engine/files/Package.h"
#include <gtest/gtest.h>

namespace {
/// A line for each block: its kind, its words and where it leads.
std::string Shown(const std::string& inBody)
{
    const auto page =
        WebPage::Read("<html><body>" + inBody + "</body></html>", "http://town:80/pages/a.html?x=/y", "en");
    if (!page)
        return "no page";
    std::vector<std::string> lines;
    for (const WebPage::Block& block : page->blocks) {
        const bool leads = block.kind == WebPage::LINK || block.kind == WebPage::SEND;
        lines.push_back(
            Text::Format("{0} {1}{2}", int(block.kind), block.text, leads ? " > " + block.address : ""));
    }
    return Text::Join(lines, "|");
}
} // namespace

TEST(WebPage, IsReadIntoBlocks)
{
    const std::pair<const char*, const char*> CASES[] = {
        {"<h1> A\n  <b>big</b> <i>day</i> </h1><ul><li>1 &amp; 2</li></ul>", "0 A big day|3 1 & 2"},
        {"<p>See <a href='b.html'>this</a>.</p>", "2 See this.|4 this > http://town:80/pages/b.html"},
        {"<a href='/x'>x</a><a href='close:'>y</a>", "4 x > http://town:80/x|4 y > close:"},
        {"<div lang='ko'><p>가</p></div><p lang='en'>a</p><p>b<script>c()</script></p>", "2 a|2 b"},
        {"<form action='https://desk/'><input placeholder='Why'/><button>Go</button></form>",
         "5 Why|6 Go > https://desk/"},
        {"<p>open", "no page"},
        {"", "no page"},
    };
    for (const auto& [body, shown] : CASES)
        EXPECT_EQ(Shown(body), shown);

    std::string deep = "<p>down</p>";
    for (int i = 0; i < 14; ++i)
        deep = Text::Replace(deep, "down", "<b><b><b>down</b></b></b>");
    EXPECT_EQ(Shown(deep), "2 down");
}

TEST(WebPage, ThatWouldFillTheMemoryIsNone)
{
    const auto times = [](int inCount, std::string_view inText) {
        std::string text;
        for (int i = 0; i < inCount; ++i)
            text += inText;
        return text;
    };
    for (const std::string& body : {times(3000, "<p>x") + times(3000, "</p>"), times(3000, "<p>x</p>")}) {
        const HeardLog log;
        EXPECT_EQ(Shown(body), "no page");
        EXPECT_EQ(log.Troubles().size(), 1u);
    }
}

TEST(WebPage, AllOursCanBeReadInBothLanguages)
{
    const auto pages = Package::List("served", ".html");
    EXPECT_FALSE(pages.empty());
    for (const std::string& path : pages)
        for (const char* language : {"en", "ko"})
            EXPECT_TRUE(WebPage::Read(*Package::Read(path, ".html"), "http://town/", language)) << path;
}

TEST(PageScript, NoValueCanBreakOutOfItsQuotes)
{
    const PageScript::Values values = {{"device", "\"; alert('x');\r\n\\"}, {"\\", ""}};
    const std::string script = PageScript::Function("applyParam", values);
    EXPECT_EQ(PageScript::Run(script, "applyParam()"), values);
    EXPECT_TRUE(PageScript::Run(script, "other()").empty());
    for (size_t length = 0; length < script.size(); ++length)
        EXPECT_LE(PageScript::Run(script.substr(0, length), "applyParam()").size(), 2u);
}
