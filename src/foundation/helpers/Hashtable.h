#pragma once
#include "base/Common.h"
#include <any>

/// Named values that travel with an event or a popup. A name is a text or a member of an enumeration; the
/// members of two enumerations never name the same value.
///
///     Hashtable param = {{"newMessage", 1}, {EStageParam::STAGE, stage}};
///     if (param.Get<int>("newMessage") == 1) …
class Hashtable {
public:
    class Key {
    public:
        Key(const char* inText) : _type(&typeid(std::string)), _text(inText) {}
        Key(std::string inText) : _type(&typeid(std::string)), _text(std::move(inText)) {}
        template <class E>
        requires std::is_enum_v<E> Key(E inMember) : _type(&typeid(E)), _number(int64_t(inMember)) {}

        friend bool operator==(const Key& inA, const Key& inB)
        {
            return *inA._type == *inB._type && inA._number == inB._number && inA._text == inB._text;
        }

    private:
        const std::type_info* _type;
        int64_t _number = 0;
        std::string _text;
    };

    struct Entry {
        template <class T> Entry(Key inKey, T inValue) : key(std::move(inKey)), value(std::move(inValue)) {}
        Entry(Key inKey, const char* inText) : Entry(std::move(inKey), std::string(inText)) {}
        Key key;
        std::any value;
    };

    Hashtable() = default;
    Hashtable(std::initializer_list<Entry> inEntries) : _entries(inEntries) {}

    bool IsEmpty() const { return _entries.empty(); }
    bool Has(const Key& inKey) const { return Find(inKey) != nullptr; }
    /// inDefault when there is no value of that name, or one of another type.
    template <class T> T Get(const Key& inKey, T inDefault = {}) const
    {
        const Entry* entry = Find(inKey);
        const T* value = entry ? std::any_cast<T>(&entry->value) : nullptr;
        return value ? *value : inDefault;
    }
    template <class T> void Set(Key inKey, T inValue)
    {
        Remove(inKey);
        _entries.emplace_back(std::move(inKey), std::move(inValue));
    }
    void Remove(const Key& inKey)
    {
        std::erase_if(_entries, [&](const Entry& inEntry) { return inEntry.key == inKey; });
    }

private:
    const Entry* Find(const Key& inKey) const
    {
        const auto found = std::find_if(_entries.begin(), _entries.end(),
                                        [&](const Entry& inEntry) { return inEntry.key == inKey; });
        return found == _entries.end() ? nullptr : &*found;
    }

    std::vector<Entry> _entries;
};
