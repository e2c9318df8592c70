#pragma once
#include "base/Fields.h"
#include "base/Log.h"

namespace ServerStatics {
struct SVersion {
    std::string version;
};

template <class K> struct ISData {
    virtual ~ISData() = default;
    virtual K GetKey() const = 0;
    virtual void OnSyncEnd() {}
};

/// Rows that come as a list and are found by their keys once it is complete. V is an `ISData<K>`.
template <class K, class V> class SDictionary : public SVersion {
public:
    std::vector<V> data;

    /// The rows of `data` take the place of the old ones.
    void OnSyncEnd()
    {
        _dic.clear();
        for (V& row : std::exchange(data, {})) {
            row.OnSyncEnd();
            _dic[row.GetKey()] = row;
        }
    }
    void Clear()
    {
        data.clear();
        _dic.clear();
    }

    /// nullptr when there is none; the brackets report that.
    const V* TryGetValue(const K& inKey) const { return _dic.Find(inKey); }
    const V* operator[](const K& inKey) const
    {
        if (!ContainsKey(inKey))
            Log::Error(Text::Format("{0} not contains key - {1}", TypeName<SDictionary>(), inKey));
        return TryGetValue(inKey);
    }
    bool ContainsKey(const K& inKey) const { return TryGetValue(inKey); }
    int Count() const { return int(_dic.size()); }
    /// Keys with their values.
    auto begin() const { return _dic.begin(); }
    auto end() const { return _dic.end(); }

private:
    OrderedMap<K, V> _dic;
};
} // namespace ServerStatics
