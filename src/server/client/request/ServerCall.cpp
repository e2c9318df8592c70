#include "server/client/request/ServerCall.h"
#include "server/client/api/ServerParameter.h"
#include "server/client/request/ApiSpec.h"
#include "server/client/request/ServerRequestManager.h"

ServerCall::ServerCall(EServerMethod inApi, std::string_view inRow,
                       std::initializer_list<std::optional<std::string>> inValues)
    : _api(inApi)
{
    auto value = inValues.begin();
    while (!inRow.empty()) {
        const auto parameter = ServerParameter::TakeFrom(inRow);
        if (parameter.IsUserId())
            AddParam(parameter.name, ServerRequestManager::Instance().userId());
        else if (const auto given = value == inValues.end() ? std::nullopt : *value++)
            AddParam(parameter.name, *given);
        else if (parameter.form == "list" || parameter.form == "json")
            AddParam(parameter.name, "");
    }
}

ServerCall& ServerCall::AddParam(std::string_view inName, std::string_view inValue)
{
    _parameters.emplace_back(inName, inValue);
    return *this;
}

void ServerCall::Send(Callback<bool> inCallback) const
{
    ServerRequestManager::Instance().RequestAPI(_api, _parameters, std::move(inCallback));
}

Json ServerCall::PublishToJsonClass() const
{
    Json args = Json::Object(), result;
    for (const auto& [name, value] : _parameters)
        args.Set(name, value);
    result.Set("args", args).Set("api", "/" + ApiSpec::Instance().PathOf(_api));
    return result;
}
