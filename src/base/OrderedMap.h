#pragma once
#include "base/Common.h"

/// Finds texts without making a string of the key. The same for all maps, so that it is compiled once.
struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view inText) const { return std::hash<std::string_view>()(inText); }
};

/// A map that is walked in the order in which its keys were first added; a replaced value keeps its place.
template <class Key, class Value> class OrderedMap {
public:
    using Entry = std::pair<Key, Value>;

    auto begin() { return _entries.begin(); }
    auto end() { return _entries.end(); }
    auto begin() const { return _entries.begin(); }
    auto end() const { return _entries.end(); }
    size_t size() const { return _entries.size(); }
    bool empty() const { return _entries.empty(); }

    /// nullptr when there is none.
    template <class K> Value* Find(const K& inKey)
    {
        auto found = Place(inKey);
        return found == _places.end() ? nullptr : &_entries[found->second].second;
    }
    template <class K> const Value* Find(const K& inKey) const
    {
        return const_cast<OrderedMap*>(this)->Find(inKey);
    }
    template <class K> bool Has(const K& inKey) const { return Find(inKey) != nullptr; }

    /// The value under the key, made when it is missing.
    Value& operator[](const Key& inKey)
    {
        auto [place, isFresh] = _places.try_emplace(inKey, _entries.size());
        if (isFresh)
            _entries.emplace_back(inKey, Value());
        return _entries[place->second].second;
    }

    bool Remove(const Key& inKey)
    {
        auto found = _places.find(inKey);
        if (found == _places.end())
            return false;
        const size_t place = found->second;
        _places.erase(found);
        _entries.erase(_entries.begin() + place);
        for (size_t i = place; i < _entries.size(); ++i)
            _places[_entries[i].first] = i;
        return true;
    }
    void clear()
    {
        _entries.clear();
        _places.clear();
    }

private:
    static constexpr bool IS_TEXT = std::is_same_v<Key, std::string>;

    template <class K> auto Place(const K& inKey) { return _places.find(inKey); }

    std::vector<Entry> _entries;
    std::unordered_map<Key, size_t, std::conditional_t<IS_TEXT, TextHash, std::hash<Key>>, std::equal_to<>>
        _places;
};
