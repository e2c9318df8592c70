#include "engine/Device.h"
#include "engine/files/Disk.h"
#include <gtest/gtest.h>

TEST(Device, KeepsItsId)
{
    const std::string id = Device::UniqueId();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(id.find_first_not_of("0123456789abcdef"), id.npos) << id;
    EXPECT_EQ(Device::UniqueId(), id);

    // A file that was damaged or changed is no id: ids go into requests unescaped.
    Disk::Write(Disk::DataFolder() + "/device_id", "12&user_id=7");
    const std::string fresh = Device::UniqueId();
    EXPECT_EQ(fresh.size(), 32u);
    EXPECT_EQ(Device::UniqueId(), fresh);
}

TEST(Device, NamesItsLanguageInEnglish)
{
    const struct {
        const char *locale, *name;
    } CASES[] = {
        {"ko_KR.UTF-8", "Korean"}, {"zh_CN.UTF-8", "ChineseSimplified"}, {"zh_TW", "ChineseTraditional"},
        {"zh", "Chinese"},         {"sr_RS@latin", "SerboCroatian"},     {"C.UTF-8", "English"},
        {"fil_PH", "Unknown"},
    };
    for (const auto& [locale, name] : CASES) {
        setenv("LC_ALL", locale, 1);
        EXPECT_EQ(Device::Language(), name) << locale;
    }
}
