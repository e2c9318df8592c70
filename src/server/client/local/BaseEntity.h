#pragma once
#include "base/Fields.h"

namespace GameService {
/// Data that fills itself from JSON by the names of its fields, and so does what lies in it. Records of the
/// game server are `ServerRecord`s instead.
class BaseEntity {
public:
    virtual ~BaseEntity() = default;
    virtual void Fields(FieldList& f) = 0;

    /// What the data lacks stays as it is. Lists grow and maps keep their other entries, unless `Clear`
    /// empties them first. Numbers of double precision are left alone.
    void Parse(const Json& inData);

protected:
    virtual void Clear() {}
};
} // namespace GameService
