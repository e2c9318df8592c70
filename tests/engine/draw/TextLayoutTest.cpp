#include "engine/draw/TextLayout.h"
#include "TestPicture.h"
#include <set>

namespace {
TextLayout Set(std::string_view inText, const TextStyle& inStyle = {.size = 20},
               Rect inBox = {0, 0, 1000, 1000})
{
    return TextLayout(inText, inStyle, inBox);
}
} // namespace

TEST(TextLayout, BreaksLinesBetweenWordsAndOnlyThenWithinThem)
{
    const TextStyle style{.size = 20};
    const float width = Set("friends").PreferredWidth();
    const struct {
        const char* text;
        int lines;
    } cases[] = {
        {"", 1},
        {"friends", 1},
        {"my friends", 2},
        {"my best friends  ", 3},
        {"a\nb\r\nc\n", 4},
        {"friendsfriends", 2},
        {"하늘 구름", 2},
        {"<size=10>my friends</size>", 1},
    };
    for (const auto& each : cases) {
        const TextLayout layout(each.text, style, {0, 0, width, 500});
        EXPECT_EQ(layout.LineCount(), each.lines) << each.text;
        EXPECT_FLOAT_EQ(layout.PreferredHeight(), layout.LineCount() * layout.LineHeightAt(0)) << each.text;
    }
    EXPECT_EQ(TextLayout("my friends", {.size = 20, .wraps = false}, {0, 0, width, 500}).LineCount(), 1);
}

TEST(TextLayout, TagsTakeNoRoomAndUnknownOnesAreText)
{
    const struct {
        const char* text;
        int characters;
    } cases[] = {
        {"<color=#FCDC79FF>gold</color>", 4},
        {"<size=38>7</size>일", 2},
        {"1 <b> 2", 7},
        {"a < b", 5},
        {"</color>", 8},
        {"<size=", 6},
    };
    for (const auto& each : cases)
        EXPECT_EQ(Set(each.text).CharacterCount(), each.characters) << each.text;
    EXPECT_FLOAT_EQ(Set("<color=#FF0000>gold</color>").PreferredWidth(), Set("gold").PreferredWidth());
    EXPECT_FLOAT_EQ(Set("<size=40>gold</size>").PreferredWidth(), Set("gold").PreferredWidth() * 2);
    EXPECT_EQ(Set("<size=40>", {.hasTags = false}).CharacterCount(), 9);
}

TEST(TextLayout, FitsIntoItsOwnPreferredSize)
{
    for (const char* text : {"Hearts are full!", "하트가 가득 찼어요!", "one\ntwo"}) {
        const TextLayout free = Set(text);
        const TextLayout tight =
            Set(text, {.size = 20}, {0, 0, free.PreferredWidth(), free.PreferredHeight()});
        EXPECT_EQ(tight.LineCount(), free.LineCount()) << text;
        EXPECT_EQ(tight.FittingCharacterCount(), free.CharacterCount()) << text;
    }
    const TextLayout low = Set("one\ntwo\nthree", {.size = 20}, {0, 0, 200, Set("a\nb").PreferredHeight()});
    EXPECT_EQ(low.FittingCharacterCount(), 8);
}

TEST(TextLayout, APageEndsBetweenTags)
{
    const Rect oneLine = {0, 0, 200, Set("a").PreferredHeight()};
    const std::pair<std::string, std::string> PAGES[] = {
        {"all fits", ""}, {"친구\n", "안녕"}, {"<color=#FF0000>red\n</color>", "<size=20>big</size>"}};
    for (const auto& [page, rest] : PAGES)
        EXPECT_EQ(Set(page + rest, {.size = 20}, oneLine).PageEnd(), page.size()) << page;
}

TEST(TextLayout, CaretsStandWhereTheirCharacterIsFound)
{
    const TextLayout layout = Set("Hi 친구\nagain", {.size = 20, .align = ETextAlign::LOWER_RIGHT});
    for (int i = 0; i <= layout.CharacterCount(); ++i)
        EXPECT_EQ(layout.CharacterAt(layout.CaretAt(i) + Vec2{0, 5}), i);
    EXPECT_FLOAT_EQ(layout.CaretAt(layout.CharacterCount()).x, 1000);
    EXPECT_NEAR(layout.CaretAt(layout.CharacterCount()).y, 0, 0.01f);
    EXPECT_EQ(layout.CharacterAt({-50, 2000}), 0);
}

class Texts : public TestPicture {
protected:
    class Label : public Renderer {
    public:
        Rect Bounds() const override { return {}; }
        void Draw(Painter& inPainter) override { layout.Draw(inPainter, {}, color, visible); }
        TextLayout layout;
        Color color;
        int visible = INT32_MAX;
    };

    // Where the first and the last column with something in it lie; none when all is black.
    std::optional<std::pair<int, int>> Inked()
    {
        Draw();
        std::optional<std::pair<int, int>> found;
        for (int x = -100; x < 100; ++x)
            for (int y = -50; y < 50; ++y)
                if (Pixel({x + 0.5f, y + 0.5f}) != "#000000FF")
                    found = {found ? found->first : x, x};
        return found;
    }

    Label& label = object.AddComponent<Label>();
};

TEST_F(Texts, AreDrawnWhereTheyAreSetOneCharacterAfterTheOther)
{
    label.layout =
        TextLayout("가나ab", {.size = 40, .align = ETextAlign::MIDDLE_LEFT}, {-100, -50, 200, 100});
    int last = -100;
    for (int visible = 1; visible <= 4; ++visible) {
        label.visible = visible;
        const auto inked = Inked();
        ASSERT_TRUE(inked);
        EXPECT_GT(inked->second, last);
        EXPECT_NEAR(float(inked->second), label.layout.CaretAt(visible).x, 5);
        last = inked->second;
    }
    label.visible = 0;
    EXPECT_FALSE(Inked());
    label.visible = INT32_MAX;
    label.layout = TextLayout("cut", {.size = 40, .cuts = true}, {-100, -10, 200, 20});
    EXPECT_FALSE(Inked()) << "a line that doesn't fit";
}

TEST_F(Texts, TagsColourTheirLettersWhateverTheColourOfTheRest)
{
    label.layout =
        TextLayout("<color=#00FF00>llllllllll</color>", {.size = 100, .wraps = false}, {-100, -50, 200, 100});
    label.color = {1, 0, 0, 1};
    Draw();
    std::set<std::string> seen;
    for (int x = -100; x < 100; ++x)
        seen.insert(Pixel({x + 0.5f, 0.5f}));
    EXPECT_TRUE(seen.contains("#00FF00FF"));
    EXPECT_FALSE(seen.contains("#FF0000FF"));
}
