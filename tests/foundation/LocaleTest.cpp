/*
 * Checks localized texts, Korean particles, encryption, nickname filtering, search by consonants
 * and reward texts. The fixture puts two lookups into the global Services, one for texts and one
 * for items, and the tests expect results built from these small tables. Its destructor empties
 * Services, so that later tests don't run on them.
 */
#include "foundation/GameServices.h"
#include "foundation/helpers/AES.h"
#include "foundation/helpers/ItemIdsData.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/MRVExtension.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/helpers/SoundSearcher.h"
#include <gtest/gtest.h>

using namespace ProjectExtensions;

namespace {
/// A small table of texts and items.
class Korean : public testing::Test {
protected:
    Korean()
    {
        Services.LocaleText = [](std::string_view inKey) -> std::optional<std::string> {
            // Static, so the table is built once. Its keys are views of literals, which live as
            // long as the program.
            static const std::unordered_map<std::string_view, const char*> TEXTS = {
                {"LEFT", "{0} of {1}"}, {"PLAIN", "{0}"}, {"KR_GA", "가"}, {"KR_I", "이"},
                {"KR_REUL", "를"},      {"KR_EUL", "을"}, {"KR_WA", "와"}, {"SAW", "A saw"}};
            const auto found = TEXTS.find(inKey);
            return found == TEXTS.end() ? std::nullopt : std::optional<std::string>(found->second);
        };
        Services.ItemOf = [](int inId) {
            return inId == 7 ? std::optional(GameServices::Item{"SAW", "SAW_DESC", 40}) : std::nullopt;
        };
    }
    ~Korean() override { Services = {}; }
};
} // namespace

TEST_F(Korean, TextsAreFilledOnlyWhenThereIsSomethingToFillIn)
{
    EXPECT_EQ(Locale("LEFT", 3, "5"), "3 of 5");
    // Without arguments the text comes back unfilled. An unknown key serves as the text itself,
    // and a placeholder without an argument stays.
    EXPECT_EQ(Locale("PLAIN"), "{0}");
    EXPECT_EQ(Locale("NO_{0}", 3), "NO_3");
    EXPECT_EQ(Locale("LEFT", 3), "3 of {1}");
}

TEST_F(Korean, ParticlesFitTheSyllableBeforeThem)
{
    // After a final consonant the subject particle is 이, after a vowel 가. Digits go by their
    // Korean reading: 2 (이) ends in a vowel, 3 (삼) in a consonant. A text without a mark gives an
    // empty result.
    const std::pair<const char*, const char*> CASES[] = {{"나무[i_ga]", "나무가"},
                                                         {"곰[i_ga]", "곰이"},
                                                         {"2[i_ga] 3", "2가 3"},
                                                         {"3[i_ga]", "3이"},
                                                         {"<b>곰</b>[i_ga]", "<b>곰</b>가"},
                                                         {"곰[eul_reul] 나무[eul_reul]", "곰를 나무를"},
                                                         {"나무[wa_gwa] 곰[i_ga]", "나무와 곰이"},
                                                         {"none", ""}};
    for (const auto& [text, expected] : CASES)
        EXPECT_EQ(ConvertPost(text), expected);
    // This variant leaves the wa_gwa mark alone and replaces i_ga.
    EXPECT_EQ(MRVExtension::ConvertPostPosition("나무[wa_gwa] 곰[i_ga]"), "나무[wa_gwa] 곰이");
    EXPECT_EQ(MRVCommon::Josa("곰", "와"), "과");
    EXPECT_EQ(MRVCommon::Josa("bear", "와"), "와");
}

TEST_F(Korean, SecretTextsSurviveAWebAddress)
{
    AES::Initalize("key");
    std::string secret = Encrypt("  곰 12 ");
    // A plus sign turns into a blank when a web form is decoded, so Decrypt has to accept blanks
    // in its place. The outer blanks of the original text are gone after the round trip.
    EXPECT_EQ(Decrypt(Text::Replace(secret, "+", " ")), "곰 12");
    EXPECT_EQ(Encrypt("   "), "   ");
    EXPECT_EQ(Decrypt("null"), "null");
}

TEST_F(Korean, NicknamesLoseWhatFontsCannotShow)
{
    // Dropped are the emoji, a zero-width space, a combining circle, the line break, a private-use
    // character and an unassigned code point. The plain blank and the accented letter stay.
    EXPECT_EQ(MRVExtension::RemoveEmoji("곰\U0001F43B b\u200B\u20DD\n\uE000\u0378é"), "곰 bé");
}

TEST_F(Korean, SearchByFirstConsonants)
{
    using SoundSearcher::MatchString;
    EXPECT_TRUE(MatchString("홍길동", "ㄱㄷ"));
    EXPECT_TRUE(MatchString("홍길동", "길ㄷ"));
    // 깋 is the last syllable in Unicode that begins with ㄱ, and 까 comes right after it, so these
    // two cases fix the upper edge of the range.
    EXPECT_TRUE(MatchString("깋", "ㄱ"));
    EXPECT_TRUE(MatchString("ㄱ", "ㄱ"));
    EXPECT_TRUE(MatchString("", ""));
    EXPECT_FALSE(MatchString("까", "ㄱ"));
    EXPECT_FALSE(MatchString("긴", "길"));
    EXPECT_FALSE(MatchString("길", "길동"));
}

TEST_F(Korean, RewardsAreReadFromOneText)
{
    // Parts are type, item and count. A missing count still gives a reward, with 0 in its place,
    // and an empty text gives one reward, not none.
    const auto rewards = ItemIdsData::ParseItemIDs("2:0:500,3:7:2,3:20001:1,3:10001,5:0:3");
    ASSERT_EQ(rewards.size(), 5u);
    EXPECT_EQ(rewards[0].GetValue(), 500);
    EXPECT_FALSE(rewards[0].GetSpriteImage());
    EXPECT_EQ(rewards[1].name(), "A saw");
    EXPECT_EQ(rewards[1].GetDescription(), "SAW_DESC");
    // The value is the item's 40 from the table, not the 2 from the text.
    EXPECT_EQ(rewards[1].GetValue(), 40);
    EXPECT_TRUE(rewards[2].HasHeartInfiniteItem());
    EXPECT_EQ(rewards[2].name(), "");
    EXPECT_EQ(rewards[3].item_subId, 0);
    EXPECT_EQ(rewards[4].name(), "HEART");
    EXPECT_EQ(ItemIdsData::ParseItemIDs("").size(), 1u);
}
