/*
 * Builds the enum and its table of names from one list, expanded twice with a different API macro,
 * so that numbers and names cannot drift apart. A call's path follows from its name.
 */
#pragma once
#include "base/Fields.h"

/// The calls of the game server, by number.
enum class EServerMethod {
#define API(METHOD, name, parameters) METHOD,
#include "server/client/api/ServerApis.inc"
#undef API
    MAX
};

template <> struct EnumNames<EServerMethod> {
    static constexpr std::pair<std::string_view, EServerMethod> NAMES[] = {
#define API(METHOD, name, parameters) {#METHOD, EServerMethod::METHOD},
#include "server/client/api/ServerApis.inc"
#undef API
    };
};

/// STAGE_INFO_SET: "stage/info/set"
inline std::string PathOf(EServerMethod inApi)
{
    return Text::Replace(Text::ToLower(NameOf(inApi)), "_", "/");
}
