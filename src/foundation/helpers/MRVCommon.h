#pragma once
#include "base/DateTime.h"

/// What the game knows about itself and its place: versions, stores, content addresses, the device, item ids.
namespace MRVCommon {
// ---- Versions: "1.10.5"; parts that are missing or no numbers count as 0

/// 1,010,005, exact below 16,777,216.
float ChangeVersionToFloat(std::string_view inVersion);
/// 1 when the first is newer, -1 when it is older, 0 when they are equal.
int CheckVersion(std::string_view inCurrent, std::string_view inTarget);
bool CheckEnableVersion(std::string_view inCurrent, std::string_view inStart, std::string_view inEnd);
/// "*" always, ">>" newer, ">" newer or equal, "=" equal, "<" older or equal, "<<" older.
bool CheckEnableVersionWithCheckSign(std::string_view inCurrent, std::string_view inTarget,
                                     std::string_view inSign);
const std::string& CLIENT_VERSION();
/// The same for this build, part by part, so for numbers of any size. 1 for no target.
int CompareVersion(std::string_view inTarget);
/// What the store offers, as the server says.
std::string LatestMarketVersion();

// ---- Dates

DateTime ConvertToLocalTime(DateTime inUtc);
DateTime ConvertToUTCTime(DateTime inLocal);
/// Whether the date lies between the two. For `CheckEnableDate` the end still counts, for `IsVaildTime` not.
inline bool CheckEnableDate(DateTime inCurrent, DateTime inStart, DateTime inEnd)
{
    return inStart <= inCurrent && inCurrent <= inEnd;
}
inline bool IsVaildTime(DateTime inCurrent, DateTime inStart, DateTime inEnd)
{
    return inStart <= inCurrent && inCurrent < inEnd;
}
/// Whether the clock has struck inResetTime, "05:00", since the latest date.
bool PassedResetTime(DateTime inCurrent, DateTime inLatest, std::string_view inResetTime);
/// Throws std::invalid_argument for a text that is no date.
DateTime GetParseDate(std::string_view inText);

// ---- Stores and content. An address that the server did not name is ""

constexpr const char *osKey = "aos", *serverOsKey = "a";
std::string countryKey();
/// "google" or "onestore"
std::string currentMarketId();
std::string marketUrl();
std::string cdnPath();
std::string cdnAssetbundlePath();
/// The whole address of a resource on the content server; a whole address stays as it is.
std::string AppendCDNUrl(std::string_view inUrl);

// ---- The device

/// Whether it gets the small pictures. Decided once.
bool IsSDMode();
/// Whether its screen has a notch.
bool IsIPhoneX();
/// Frames a second that it can bear.
int fps();
/// Nobody measures it: a full disk shows when a file is written.
constexpr bool isEnoughMaxCache = true;

// ---- Texts

/// A Hangul syllable or a single letter.
bool IsKorean(char16_t inCharacter);
/// What a nickname may hold: ASCII and Hangul.
bool IsValidCharacter(int inCode);
/// The start of a text that is longer than inStart and inLength together.
std::string Truncate(std::string_view inText, int inStart, int inLength);
/// The form of a Korean particle that fits after the word; any other particle, and one after a word that ends
/// in no Hangul syllable, as it is.
std::string Josa(std::string_view inWord, std::string_view inParticle);
/// inJong: the syllable before it ends in a consonant.
std::string GetJosa(std::string_view inParticle, bool inJong);

struct ItemId {
    int type = 0, item = 0;
    int64_t count = 0;
};
/// "3:20001:1", anywhere in a text.
std::optional<ItemId> ExtractItemID(std::string_view inText);

// ---- Files of the cache folder

/// Of what has that name or web address.
std::string CachePath(std::string_view inName);
/// Of a saved model; each player has his own.
std::string GetModelPath(std::string_view inModel);
bool HasSavedModel(std::string_view inModel);
} // namespace MRVCommon
