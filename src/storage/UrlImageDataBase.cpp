/*
 * Remembers when each cached picture was last used, and tells from that which are still good and
 * which should go. The constructor loads the times from an index file in the folder; later changes
 * stay in memory until Save. The picture files themselves are left to the caller.
 */
#include "storage/UrlImageDataBase.h"
#include "base/Json.h"
#include "base/Text.h"
#include "engine/files/Disk.h"

namespace {
constexpr const char* INDEX = "/1f2fa53de56cadcd42568d38410a17e6";
} // namespace

namespace MRVFramework {
UrlImageDataBase::UrlImageDataBase(std::string inFolder, double inExpiredTime, int inCacheCapacity,
                                   NameRule inNameOf)
    : _nameOf(inNameOf), _folder(std::move(inFolder)), _expiredTime(inExpiredTime),
      _cacheCapacity(size_t(inCacheCapacity))
{
    const auto bytes = Disk::Read(_folder + INDEX);
    const Json index = bytes ? Json::FromBinary(*bytes, _folder + INDEX) : Json();
    // Only address and time are read back; _nameOf works out the file names anew.
    for (const Json& picture : index["resourceDic"].Items())
        _lastUsed[picture["url"].Text()] = picture["created"].Double();
}

// Both lists hold the same times: each use counts as a new beginning.
void UrlImageDataBase::Save() const
{
    Json pictures = Json::Array(), uses = Json::Array();
    for (const auto& [url, time] : _lastUsed) {
        pictures.Add(Json::Object().Set("url", url).Set("fileName", _nameOf(url)).Set("created", time));
        uses.Add(Json::Object().Set("url", url).Set("accessTime", time));
    }
    const Json index = Json::Object().Set("resourceDic", pictures).Set("cacheList", uses);
    Disk::Write(_folder + INDEX, index.ToBinary());
}

// "https://shop/banner/event.png": "bannerevent.png.bytes"
std::string UrlImageDataBase::FileName(std::string_view inUrl)
{
    const auto parts = Text::Split(inUrl, '/');
    const size_t count = parts.size();
    // The part before the name counts only when there are more than two: "banner/event.png" gives
    // "event.png.bytes".
    return (count > 2 ? parts[count - 2] : "") + parts[count - 1] + ".bytes";
}

void UrlImageDataBase::RegistResource(const std::string& inUrl, double inNow)
{
    // The file has new content, so other addresses that lead to it lose their entry: by FileName,
    // "a/x/event.png" and "b/x/event.png" are both "xevent.png.bytes".
    std::erase_if(_lastUsed,
                  [name = _nameOf(inUrl), this](const auto& each) { return _nameOf(each.first) == name; });
    _lastUsed[inUrl] = inNow;
}

std::optional<std::string> UrlImageDataBase::GetResourceFileName(const std::string& inUrl, double inNow)
{
    const auto known = _lastUsed.find(inUrl);
    // Used at 5000 with an expiry time of 1000, a picture is good up to and including 6000.
    if (known == _lastUsed.end() || known->second + _expiredTime < inNow)
        return std::nullopt;
    known->second = inNow;
    return _nameOf(inUrl);
}

std::vector<std::string> UrlImageDataBase::GetWillDestroyList(double inNow) const
{
    // The times are negated, so that a plain ascending sort puts the latest first.
    std::vector<std::pair<double, std::string>> latestFirst;
    for (const auto& [url, time] : _lastUsed)
        latestFirst.emplace_back(-time, url);
    std::ranges::sort(latestFirst);
    std::vector<std::string> urls;
    // With room for 2, an expiry time of 1000 and now at 5000, the times 4900, 4500, 4200 list the
    // third for lack of room. Of 4900 and 3900 the second is listed, as 3900 + 1000 is below 5000.
    for (size_t i = 0; i < latestFirst.size(); ++i)
        if (i >= _cacheCapacity || _expiredTime - latestFirst[i].first < inNow)
            urls.push_back(latestFirst[i].second);
    return urls;
}
} // namespace MRVFramework
