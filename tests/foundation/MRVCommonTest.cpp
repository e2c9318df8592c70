/*
 * Checks version comparison, content addresses, frame rates by device model, item ids and text
 * lengths. The fixture sets a client version and makes Services read server settings from a map,
 * which a test fills before it calls a helper. Both globals return to their earlier values at the
 * end, so tests may change them freely.
 */
#include "foundation/helpers/MRVCommon.h"
#include "base/Kept.h"
#include "engine/Device.h"
#include "foundation/GameServices.h"
#include "foundation/settings/MrvBuildSettings.h"
#include <gtest/gtest.h>

using namespace MRVCommon;

namespace {
/// A build and a server's table of settings, until the end of the test.
class Common : public testing::Test {
protected:
    Common()
    {
        MrvBuildSettings::Instance().dev_clientVersion = "1.10.0";
        Services.SystemValue = [this](std::string_view inKey) -> std::optional<std::string> {
            const auto* value = system.Find(inKey);
            return value ? std::optional(*value) : std::nullopt;
        };
    }
    OrderedMap<std::string, std::string> system;

private:
    // Members are built before the constructor's body, so these two hold the values from before
    // its changes. They are also destroyed before the map, which the lookup in Services refers to.
    const Kept<MrvBuildSettings> _settings{MrvBuildSettings::Instance()};
    const Kept<GameServices> _services{Services};
};
} // namespace

TEST_F(Common, VersionsAreComparedByNumber)
{
    // Each part weighs a thousand times the next: 1,000,000 + 10 × 1,000 + 5. A part left out
    // counts as zero.
    EXPECT_EQ(ChangeVersionToFloat("1.10.5"), 1'010'005);
    EXPECT_EQ(ChangeVersionToFloat("2.3"), 2'003'000);
    // Compared as texts, "1.9.9" would be the greater one.
    EXPECT_EQ(CheckVersion("1.10.0", "1.9.9"), 1);
    EXPECT_TRUE(CheckEnableVersion("1.0.0", "1.0.0", "1.0.0"));
    // The result is 1 when the client's 1.10.0 is newer than the target, 0 when equal and -1 when
    // older. An empty target counts as older.
    for (const char* target : {"1.9.9", "", "1.10"})
        EXPECT_EQ(CompareVersion(target), target == std::string("1.10") ? 0 : 1) << target;
    EXPECT_EQ(CompareVersion("1.10.1"), -1);

    // Older, equal, newer than 1.0.1.
    const std::pair<const char*, const char*> SIGNS[] = {
        {"*", "111"}, {">>", "001"}, {">", "011"}, {"=", "010"}, {"<", "110"}, {"<<", "100"}, {"?", "000"}};
    // Doubled signs are strict and single ones include equality. An unknown sign admits no
    // version.
    for (const auto& [sign, expected] : SIGNS) {
        std::string found;
        for (const char* current : {"1.0.0", "1.0.1", "1.0.2"})
            found += CheckEnableVersionWithCheckSign(current, "1.0.1", sign) ? '1' : '0';
        EXPECT_EQ(found, expected) << sign;
    }
}

TEST_F(Common, ContentLiesWhereTheServerSays)
{
    system["cdn_dev_url"] = "http://content.dev";
    system["cdn_service_url"] = "http://content";
    EXPECT_EQ(AppendCDNUrl("/a.png"), "http://content.dev/resource/a.png");
    EXPECT_EQ(AppendCDNUrl("a.png"), "http://content.dev/resource/a.png");
    // A full address is kept, and an empty one stays empty instead of pointing at the folder.
    EXPECT_EQ(AppendCDNUrl("https://other/a.png"), "https://other/a.png");
    EXPECT_EQ(AppendCDNUrl(""), "");
    MrvBuildSettings::Instance().deploy = MrvBuildSettings::SERVICE;
    EXPECT_EQ(cdnAssetbundlePath(), "http://content/assetbundles/aos");
}

TEST_F(Common, SomeModelsGetTheirOwnFrameRate)
{
    EXPECT_EQ(fps(), 60);
    system["device_models_for_fps"] = "empty";
    EXPECT_EQ(fps(), 60);
    // The entry for this model is found among others, and one without an equals sign does no harm.
    system["device_models_for_fps"] = "other=30|" + Device::Model() + "=45|broken";
    EXPECT_EQ(fps(), 45);
}

TEST_F(Common, ItemIdsAreFoundAnywhere)
{
    // The count is larger than 32 bits can hold. The surrounding words are passed over.
    const auto id = ExtractItemID("reward 3:20001:5000000000!");
    ASSERT_TRUE(id);
    EXPECT_EQ(id->type, 3);
    EXPECT_EQ(id->item, 20001);
    EXPECT_EQ(id->count, 5'000'000'000);
    // The search goes on after the broken start "1::" and finds 2:3:4.
    EXPECT_EQ(ExtractItemID("1::2:3:4")->type, 2);
    for (const char* text : {"", "1:2", "1:2:", "1:2 3", "a:b:c", ":1:2"})
        EXPECT_FALSE(ExtractItemID(text)) << text;
}

TEST_F(Common, TextsAreMeasuredInCharacters)
{
    EXPECT_EQ(Truncate("abcdef", 0, 4), "abc..");
    EXPECT_EQ(Truncate("abcd", 0, 4), "abcd");
    EXPECT_EQ(Truncate("가나다라마", 0, 4), "가나다..");
    EXPECT_FALSE(IsKorean(0x3130));
    EXPECT_TRUE(IsKorean(0x3131));
    EXPECT_TRUE(IsValidCharacter(0x3130));
    EXPECT_FALSE(IsValidCharacter(0x1F600));
}
