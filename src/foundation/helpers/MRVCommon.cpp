#include "foundation/helpers/MRVCommon.h"
#include "engine/Device.h"
#include "engine/files/Disk.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/helpers/TimeUtil.h"
#include "foundation/settings/MrvBuildSettings.h"
#include <filesystem>

using namespace ExtensionMethod;

namespace {
constexpr int BASIC_FPS = 60;

/// Major, minor and patch.
std::array<std::string, 3> PartsOf(std::string_view inVersion)
{
    std::vector<std::string> parts = Text::Split(inVersion, '.');
    parts.resize(3);
    return {parts[0], parts[1], parts[2]};
}

std::string SystemValue(const std::string& inKey)
{
    return Services.SystemValue(inKey).value_or("");
}

bool IsSyllable(char16_t inCharacter)
{
    return inCharacter >= 0xAC00 && inCharacter <= 0xD7A3;
}
} // namespace

float MRVCommon::ChangeVersionToFloat(std::string_view inVersion)
{
    const auto [major, minor, patch] = PartsOf(inVersion);
    return float(IntValue(major)) * 1'000'000 + float(IntValue(minor)) * 1'000 + float(IntValue(patch));
}

int MRVCommon::CheckVersion(std::string_view inCurrent, std::string_view inTarget)
{
    const float current = ChangeVersionToFloat(inCurrent), target = ChangeVersionToFloat(inTarget);
    return (current > target) - (current < target);
}

bool MRVCommon::CheckEnableVersion(std::string_view inCurrent, std::string_view inStart,
                                   std::string_view inEnd)
{
    return CheckVersion(inCurrent, inStart) >= 0 && CheckVersion(inCurrent, inEnd) <= 0;
}

bool MRVCommon::CheckEnableVersionWithCheckSign(std::string_view inCurrent, std::string_view inTarget,
                                                std::string_view inSign)
{
    const int order = CheckVersion(inCurrent, inTarget);
    return inSign == "*" || (inSign == ">>" && order > 0) || (inSign == ">" && order >= 0) ||
           (inSign == "=" && order == 0) || (inSign == "<" && order <= 0) || (inSign == "<<" && order < 0);
}

const std::string& MRVCommon::CLIENT_VERSION()
{
    return MrvBuildSettings::CLIENT_VERSION();
}

int MRVCommon::CompareVersion(std::string_view inTarget)
{
    if (inTarget.empty() || std::ranges::count(CLIENT_VERSION(), '.') < 2)
        return 1;
    const auto client = PartsOf(CLIENT_VERSION()), target = PartsOf(inTarget);
    for (size_t i = 0; i < client.size(); ++i)
        if (const float difference = FloatValue(client[i]) - FloatValue(target[i]); difference != 0)
            return difference < 0 ? -1 : 1;
    return 0;
}

std::string MRVCommon::LatestMarketVersion()
{
    return SystemValue(currentMarketId() + "_market_version");
}

DateTime MRVCommon::ConvertToLocalTime(DateTime inUtc)
{
    return inUtc + TimeUtil::TIME_ZONE_OFFSET;
}
DateTime MRVCommon::ConvertToUTCTime(DateTime inLocal)
{
    return inLocal - TimeUtil::TIME_ZONE_OFFSET;
}

bool MRVCommon::PassedResetTime(DateTime inCurrent, DateTime inLatest, std::string_view inResetTime)
{
    DateTime reset = GetParseDate(inLatest.ToText("yyyy-MM-dd ") + std::string(inResetTime));
    if (reset <= inLatest)
        reset = reset + 24h;
    return inCurrent >= reset;
}

DateTime MRVCommon::GetParseDate(std::string_view inText)
{
    const auto date = DateTime::Parse(inText);
    if (!date)
        throw std::invalid_argument("No date: " + std::string(inText));
    return *date;
}

std::string MRVCommon::countryKey()
{
    return Services.CountryCode();
}

std::string MRVCommon::currentMarketId()
{
    return MrvPaymentSettings::AndroidMarket() == MrvPaymentSettings::ONE_STORE ? "onestore" : "google";
}

std::string MRVCommon::marketUrl()
{
    return SystemValue("market_url_" + currentMarketId());
}

std::string MRVCommon::cdnPath()
{
    return SystemValue(MrvBuildSettings::IsService() ? "cdn_service_url" : "cdn_dev_url");
}

std::string MRVCommon::cdnAssetbundlePath()
{
    return cdnPath() + "/assetbundles/" + osKey;
}

std::string MRVCommon::AppendCDNUrl(std::string_view inUrl)
{
    const bool isWhole = inUrl.find("http://") != inUrl.npos || inUrl.find("https://") != inUrl.npos;
    if (inUrl.empty() || isWhole)
        return std::string(inUrl);
    return cdnPath() + (inUrl.starts_with('/') ? "/resource" : "/resource/") + std::string(inUrl);
}

bool MRVCommon::IsSDMode()
{
    static const bool isSDMode = [] {
        const std::vector<std::string> models = Text::Split(SystemValue("device_models_for_sd_texture"), '|');
        return Device::Graphics.interface.starts_with("OpenGL ES 2") ||
               std::ranges::find(models, Device::Model()) != models.end();
    }();
    return isSDMode;
}

bool MRVCommon::IsIPhoneX()
{
    return Device::Model().find("iPhone10,6") != std::string::npos;
}

int MRVCommon::fps()
{
    for (const std::string& entry : Text::Split(SystemValue("device_models_for_fps"), '|')) {
        const std::vector<std::string> modelAndRate = Text::Split(entry, '=');
        if (modelAndRate.size() == 2 && modelAndRate[0] == Device::Model())
            return Text::ToInt(modelAndRate[1]).value_or(BASIC_FPS);
    }
    return BASIC_FPS;
}

bool MRVCommon::IsKorean(char16_t inCharacter)
{
    return IsSyllable(inCharacter) || (inCharacter >= 0x3131 && inCharacter <= 0x318E);
}

bool MRVCommon::IsValidCharacter(int inCode)
{
    static constexpr std::pair<int, int> RANGES[] = {
        {0, 0x7F}, {0x1100, 0x11FF}, {0x3130, 0x318F}, {0xAC00, 0xD7AF}};
    return std::ranges::any_of(RANGES,
                               [&](auto each) { return inCode >= each.first && inCode <= each.second; });
}

std::string MRVCommon::Truncate(std::string_view inText, int inStart, int inLength)
{
    const std::u16string text = Text::ToUtf16(inText);
    if (inStart + inLength >= int(text.size()))
        return std::string(inText);
    return Text::FromUtf16(text.substr(0, size_t(std::max(inLength - 1, 0)))) + "..";
}

std::string MRVCommon::Josa(std::string_view inWord, std::string_view inParticle)
{
    if (IsNullOrEmpty(inWord))
        return "";
    const char16_t last = Text::ToUtf16(inWord).back();
    // The 28 endings of each syllable follow one another, the one without a consonant first.
    return IsSyllable(last) ? GetJosa(inParticle, (last - 0xAC00) % 28 != 0) : std::string(inParticle);
}

std::string MRVCommon::GetJosa(std::string_view inParticle, bool inJong)
{
    static constexpr std::pair<std::string_view, std::string_view> PAIRS[] = {
        {"을", "를"}, {"이", "가"}, {"은", "는"}, {"과", "와"}};
    for (const auto& [afterConsonant, afterVowel] : PAIRS)
        if (inParticle == afterConsonant || inParticle == afterVowel)
            return std::string(inJong ? afterConsonant : afterVowel);
    return std::string(inParticle);
}

std::optional<MRVCommon::ItemId> MRVCommon::ExtractItemID(std::string_view inText)
{
    // Runs of digits that a ":" alone parts from the one before.
    std::vector<std::string_view> numbers;
    for (size_t i = 0; i < inText.size();) {
        const size_t end = std::min(inText.find_first_not_of("0123456789", i), inText.size());
        if (end == i) {
            if (inText[i] != ':' || i == 0 || !std::isdigit(uint8_t(inText[i - 1])))
                numbers.clear();
            ++i;
            continue;
        }
        numbers.push_back(inText.substr(i, end - i));
        if (numbers.size() == 3)
            return ItemId{IntValue(numbers[0]), IntValue(numbers[1]), LongValue(numbers[2])};
        i = end;
    }
    return std::nullopt;
}

std::string MRVCommon::CachePath(std::string_view inName)
{
    return Disk::CacheFolder() + "/" + MD5(inName) + ".dat";
}

std::string MRVCommon::GetModelPath(std::string_view inModel)
{
    return CachePath(std::string(inModel) + Services.UserId());
}

bool MRVCommon::HasSavedModel(std::string_view inModel)
{
    return std::filesystem::exists(GetModelPath(inModel));
}
