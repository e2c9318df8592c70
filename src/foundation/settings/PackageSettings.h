#pragma once
#include "base/Fields.h"
#include "engine/files/Package.h"

/// A record of settings that the package holds as JSON; without that file all settings are as the record has
/// them.
template <class Settings> Settings ReadSettings(const char* inName)
{
    const auto text = Package::Read(inName, ".json");
    return text ? FromJson<Settings>(Json::Parse(*text, inName)) : Settings();
}
