#pragma once
#include "base/Common.h"

/// A type's name as it stands in the source, for logs, registries and templates.
std::string ReadableTypeName(const char* inMangled);

template <class T> const std::string& TypeName()
{
    static const std::string NAME = ReadableTypeName(typeid(T).name());
    return NAME;
}
