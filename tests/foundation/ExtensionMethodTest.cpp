/*
 * Checks helpers for enums, texts, encodings, JSON records and list shuffling against fixed
 * inputs. The tests don't depend on one another; they share two record types and the enum's table
 * of names. A record names its fields in one method, and the JSON tests write such a record and
 * then read one back.
 */
#include "foundation/helpers/ExtensionMethod.h"
#include <gtest/gtest.h>

using namespace ExtensionMethod;

namespace {
enum class EPose { WALK = 1, IDLE = 4 };

struct Row {
    int id = 7;
    float rate = 7;
    bool open = true;
    std::string name = "old";
    double stamp = 7;
    std::vector<int> list{7};
    void Fields(FieldList& f)
    {
        f("id", id)("rate", rate)("open", open)("name", name)("stamp", stamp)("list", list);
    }
};
// Shows that Parse runs after the fields are filled: id 3 and extra 4 give 7, where the old id
// would give 11.
struct RowWithParse : Row {
    int parsed = 0;
    void Parse(const Json& inObject) { parsed = id + inObject["extra"].Int(); }
};
} // namespace

template <> struct EnumNames<EPose> {
    static constexpr std::pair<std::string_view, EPose> NAMES[] = {{"WALK", EPose::WALK},
                                                                   {"IDLE", EPose::IDLE}};
};

TEST(ExtensionMethod, WordsForNoValue)
{
    for (const char* text : {"", "null", "NULL", "None"})
        EXPECT_TRUE(IsNullOrEmpty(text)) << text;
    for (const char* text : {" ", "0", "nulls"})
        EXPECT_FALSE(IsNullOrEmpty(text)) << text;
}

TEST(ExtensionMethod, EnumsAreReadByName)
{
    EXPECT_EQ(ToEnum(" Idle ", EPose::WALK), EPose::IDLE);
    EXPECT_EQ(ToEnum("run", EPose::WALK), EPose::WALK);
}

TEST(ExtensionMethod, MD5KeepsLeadingZeros)
{
    EXPECT_EQ(MD5("a"), "0cc175b9c0f1b6a831c399e269772661");
}

TEST(ExtensionMethod, AddressesComeBack)
{
    EXPECT_EQ(Escape("a-b_c.d~e f/\u00e9"), "a-b_c.d~e%20f%2F%C3%A9");
    EXPECT_EQ(Unescape("a-b_c.d~e%20f%2f%C3%A9"), "a-b_c.d~e f/\u00e9");
    // A percent sign without two hexadecimal digits behind it stays as it is.
    EXPECT_EQ(Unescape("100%, %g1 %2"), "100%, %g1 %2");
}

TEST(ExtensionMethod, ShortCountsCharactersNotBytes)
{
    // A text over the limit keeps two characters fewer than the limit, then gets three dots: 10
    // characters at limit 6 leave 4. Three Korean syllables take nine bytes but still fit a limit
    // of 3.
    EXPECT_EQ(Short("abcdefghij", 6), "abcd...");
    EXPECT_EQ(Short("\uAC00\uB098\uB2E4", 3), "\uAC00\uB098\uB2E4");
    EXPECT_EQ(Short("\uAC00\uB098\uB2E4\uB77C", 3), "\uAC00...");
}

TEST(ExtensionMethod, OtherWritings)
{
    EXPECT_EQ(UTF8("\tA\uAC00"), "\\u0009A\\uac00");
    EXPECT_EQ(ConvertClassString("stage_info_data"), "StageInfoData");
    EXPECT_EQ(Obfuscate(Obfuscate(u"ab\u0001\uFFFE", 5), -5), u"ab\u0001\uFFFE");
}

TEST(ExtensionMethod, RecordsTakeTheirPlainFieldsFromJson)
{
    EXPECT_EQ(EncodeToJsonClass(Row()).ToText(),
              R"({"id":"7", "rate":"7", "open":"True", "name":"old", "stamp":"7"})");

    RowWithParse row;
    EXPECT_TRUE(DecodeTo(Json::Parse(R"({"id":3, "open":"0", "stamp":1, "extra":4})"), row));
    EXPECT_EQ(row.id, 3);
    // Fields absent from the JSON are cleared, here rate and name. The double and the list keep
    // their old values, even though the JSON holds a stamp of 1.
    EXPECT_EQ(row.rate, 0);
    EXPECT_TRUE(row.open);
    EXPECT_EQ(row.name, "");
    EXPECT_EQ(row.stamp, 7);
    EXPECT_EQ(row.list, std::vector{7});
    EXPECT_EQ(row.parsed, 7);
    EXPECT_FALSE(DecodeTo(Json(), row));
}

TEST(ExtensionMethod, ShuffleExchangesTheHalves)
{
    std::vector<int> list{1, 2, 3, 4, 5, 6, 7};
    ShuffleIntList(list);
    // Seven numbers make two halves of three, so the last has no partner and stays.
    EXPECT_EQ(list.back(), 7);
    std::sort(list.begin(), list.end());
    EXPECT_EQ(list, (std::vector{1, 2, 3, 4, 5, 6, 7}));
}
