#pragma once
#include "base/SmallNumbers.h"

/// Values by name, for who counts things: a store knows nothing of what they mean. Each type has a table of
/// its own, so an int and a float may have the same name. Values are whatever can be a field of a record.
///
///     _values.Set("coin", _values.Get<int>("coin") + 3);
class ValueStore {
public:
    template <class T> void Set(std::string_view inKey, const T& inValue)
    {
        _tables.At(TypeName<T>()).Set(inKey, ToJson(inValue));
    }
    /// 0, false or "" when there is none.
    template <class T> T Get(std::string_view inKey) const { return FromJson<T>(Table<T>()[inKey]); }
    template <class T> bool Has(std::string_view inKey) const { return Table<T>().Has(inKey); }
    template <class T> void Remove(std::string_view inKey)
    {
        if (Has<T>(inKey))
            _tables.At(TypeName<T>()).Remove(inKey);
    }
    /// All values of one type.
    template <class T> void Clear()
    {
        if (!Table<T>().IsNothing())
            _tables.Set(TypeName<T>(), Json::Object());
    }
    void Clear() { _tables = Json::Object(); }

    void Fields(FieldList& f) { f("tables", _tables); }

protected:
    template <class T> const Json& Table() const { return _tables[TypeName<T>()]; }

    Json _tables = Json::Object();
};
