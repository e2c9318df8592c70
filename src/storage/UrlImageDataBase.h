#pragma once
#include "base/Common.h"
#include <map>

namespace MRVFramework {
/// Which downloaded pictures lie in the cache folder, and when each was last used. Times are milliseconds
/// since 1970.
class UrlImageDataBase {
public:
    /// The name of an address's file. Two addresses may share one.
    using NameRule = std::string (*)(std::string_view inUrl);
    /// Reads the index of the folder; a damaged one counts as missing.
    UrlImageDataBase(std::string inFolder, double inExpiredTime, int inCacheCapacity,
                     NameRule inNameOf = FileName);
    void Save() const;

    /// The game's own rule.
    static std::string FileName(std::string_view inUrl);

    /// The file now holds the picture of this address, and of no other.
    void RegistResource(const std::string& inUrl, double inNow);
    /// None when there is none, or it has expired. Else it counts as used.
    std::optional<std::string> GetResourceFileName(const std::string& inUrl, double inNow);
    void DeleteResource(const std::string& inUrl) { _lastUsed.erase(inUrl); }
    /// The expired ones, and those used longest ago when there are too many.
    std::vector<std::string> GetWillDestroyList(double inNow) const;

private:
    const NameRule _nameOf;
    const std::string _folder;
    const double _expiredTime;
    const size_t _cacheCapacity;
    std::map<std::string, double> _lastUsed;
};
} // namespace MRVFramework
