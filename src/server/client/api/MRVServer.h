#pragma once
#include "server/client/api/ServerParameter.h"
#include "server/client/request/ServerCall.h"

/// The calls of the game server, as `ServerApis.inc` lists them. Features use them through `Server`.
class MRVServer {
public:
#define API(METHOD, name, parameters)                                                                        \
    template <class... Values>                                                                               \
    requires(ServerParameter::Fit<Values...>(parameters)) static ServerCall name(const Values&... inValues)  \
    {                                                                                                        \
        return {EServerMethod::METHOD, parameters, {ServerParameter::ToText(inValues)...}};                  \
    }
#include "server/client/api/ServerApis.inc"
#undef API
};
