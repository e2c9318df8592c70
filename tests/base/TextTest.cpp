#include "base/Text.h"
#include <gtest/gtest.h>

TEST(Text, FormatFillsPlaceholders)
{
    EXPECT_EQ(Text::Format("{0}/{1} {{x}}", 3, "all"), "3/all {x}");
    EXPECT_EQ(Text::Format("{0:00}:{1:00}:{2:00}", 1, 5, 123), "01:05:123");
    EXPECT_EQ(Text::Format("{0:N0} {1:n0} {2:N2} {3:N0}", 1234567, 999, 1234.5, -1000),
              "1,234,567 999 1,234.50 -1,000");
    // Halves go to the even neighbour.
    EXPECT_EQ(Text::Format("{0:N0} {1:N0} {2:N0}", 2.5, 3.5, -0.2), "2 4 0");
    EXPECT_EQ(Text::Format("[{0,4}][{0,-4}]", 12), "[  12][12  ]");
    EXPECT_EQ(Text::Format("{0} {1} {2}", true, 0.5f, 60.0), "True 0.5 60");
}

// Texts come from tables that people write: a slip must show and not end anything.
TEST(Text, FormatKeepsWhatItCannotFill)
{
    for (const char* text : {"{1}", "{", "}", "{x}", "{0", "a { b } c", "{-1}", "{99999999999}"})
        EXPECT_EQ(Text::Format(text, 5), text);
}

TEST(Text, NumbersAreWrittenInGeneralForm)
{
    const std::pair<double, const char*> CASES[] = {{0.1, "0.1"},    {-0.0, "0"},
                                                    {1e15, "1E+15"}, {5e9, "5000000000"},
                                                    {1e-5, "1E-05"}, {1.0 / 3, "0.333333333333333"}};
    for (const auto& [number, text] : CASES)
        EXPECT_EQ(Text::FromNumber(number), text);
    EXPECT_EQ(Text::FromNumber(0.1f), "0.1");
    EXPECT_EQ(Text::FromNumber(12345678.f), "1.234568E+07");
}

TEST(Text, SavedNumbersComeBackExactly)
{
    EXPECT_EQ(Text::FromNumberExactly(0.1f), "0.1");
    EXPECT_EQ(Text::FromNumberExactly(0.1), "0.1");
    for (const float number : {1 / 3.f, 16777217.f, 1e-30f})
        EXPECT_EQ(Text::ToFloat(Text::FromNumberExactly(number)), number);
    for (const double number : {1.0 / 3, 0.1 + 0.2, 1e300})
        EXPECT_EQ(Text::ToDouble(Text::FromNumberExactly(number)), number);
}

TEST(Text, OnlyWholeNumbersAreRead)
{
    EXPECT_EQ(Text::ToInt(" +12\n"), 12);
    EXPECT_EQ(Text::ToInt("-2147483648"), INT32_MIN);
    EXPECT_EQ(Text::ToFloat("-.5"), -0.5f);
    EXPECT_EQ(Text::ToDouble("1E+3"), 1000);
    for (const char* text : {"", " ", "2.5", "12a", "1 2", "+-1", "--1", "2147483648", "0x10"})
        EXPECT_EQ(Text::ToInt(text), std::nullopt) << text;
    for (const char* text : {"", "nan", "inf", "-infinity", "1,5", "-", "1e99"})
        EXPECT_EQ(Text::ToFloat(text), std::nullopt) << text;
}

TEST(Text, SplitJoinAndReplace)
{
    EXPECT_EQ(Text::Split("a,,b,", ','), (std::vector<std::string>{"a", "", "b", ""}));
    EXPECT_EQ(Text::Join(Text::Split("a,,b,", ','), ";"), "a;;b;");
    EXPECT_EQ(Text::Replace("aaa", "aa", "a"), "aa");
    EXPECT_EQ(Text::Trim(" \t a b\n"), "a b");
}

TEST(Text, NamesAreSortedForReaders)
{
    std::vector<std::string> names = {"다람", "Zed", "Amy", "bo", "가나", "amy", "Al", "7up"};
    std::ranges::sort(names, [](auto& inA, auto& inB) { return Text::CompareNames(inA, inB) < 0; });
    EXPECT_EQ(names, (std::vector<std::string>{"7up", "Al", "amy", "Amy", "bo", "Zed", "가나", "다람"}));
}

TEST(Text, Base64)
{
    const std::pair<std::string, const char*> CASES[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xff\xfe\xfb", "//77"}};
    for (const auto& [bytes, text] : CASES) {
        EXPECT_EQ(Text::ToBase64(bytes), text);
        EXPECT_EQ(Text::FromBase64(text), bytes);
    }
    EXPECT_EQ(Text::FromBase64(" Zm\n9v "), "foo");
    for (const char* text :
         {"Zg", "Zg=", "Zg===", "Z=g=", "Zm9v=", "Zm9v====", "====", "Zm9-", "\xff\xff\xff\xff"})
        EXPECT_EQ(Text::FromBase64(text), std::nullopt) << text;
}

TEST(Text, Utf16KeepsEveryCharacterAndMarksDamage)
{
    const std::string all = "a\u00e9\uD55C\U0001F600";
    EXPECT_EQ(Text::ToUtf16(all), u"a\u00e9\uD55C\U0001F600");
    EXPECT_EQ(Text::FromUtf16(Text::ToUtf16(all)), all);
    for (const char* damaged :
         {"\x80", "\xC0", "\xE9", "\xED\x95", "\xED\xA0\x80", "\xF0\x9F\x98", "\xC0\x80"})
        EXPECT_EQ(Text::ToUtf16(damaged).substr(0, 1), u"\uFFFD");
    EXPECT_EQ(Text::FromUtf16(std::u16string(1, char16_t(0xD83D)) + u"x"), "\uFFFDx");
}
