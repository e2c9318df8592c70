#pragma once
#include "base/SmallNumbers.h"

namespace GameService {
/// A list that each `Parse` makes anew: empty when the data lacks it, none when it is no list there.
template <class T> using Array = Maybe<std::vector<T>>;

/// Data that fills itself from JSON by the names of its fields. Records of the game server are
/// `ServerRecord`s instead.
class BaseEntity {
public:
    using ParsesItself = void;
    virtual ~BaseEntity() = default;
    virtual void Fields(FieldList& f) = 0;

    /// What the data lacks stays as it is. Lists grow and maps keep their other entries, unless `Clear`
    /// empties them first. An entity in it parses its own part. Other records, and numbers of double
    /// precision, are left alone.
    virtual void Parse(const Json& inData);

protected:
    virtual void Clear() {}
};
} // namespace GameService
