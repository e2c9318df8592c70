#include "server/client/request/ServerCall.h"
#include "engine/Device.h"
#include "foundation/GameServices.h"
#include "foundation/lifetimes/Answer.h"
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

ServerCall::ServerCall(EServerMethod inApi, std::string inForm) : _api(inApi)
{
    _sent->form = std::move(inForm);
}

ServerCall& ServerCall::AddParam(std::string_view inName, std::string_view inValue)
{
    _parameters.emplace_back(inName, inValue);
    return *this;
}

void ServerCall::Send(Callback<bool> inCallback) const
{
    ServerRequestManager::Instance().RequestAPI(*this, std::move(inCallback));
}

void ServerCall::SendBehindSpinner(Callback<bool> inCallback) const
{
    Services.ShowLoading(true);
    Send(Callback<bool>::Free([inCallback = std::move(inCallback)](bool inIsSuccess) {
        Services.ShowLoading(false);
        inCallback(inIsSuccess);
    }));
}

Routine ServerCall::Co_Send(bool& outIsSuccess) const
{
    Answer answer;
    Send(answer.YesOrNo());
    outIsSuccess = co_await answer;
}

void ServerCall::Open(int inLogIn) const
{
    _sent->number = inLogIn;
    if (!Form().empty())
        return;
    // The first parameter makes every request different.
    ServerWire::Parameters all = {
        {"dummy", std::to_string(DateTime::UtcNow().SinceYearOne().count())},
        {"device_id", Services.IsGuest().value_or(true) ? ServerWire::GUEST_DEVICE_ID : Device::UniqueId()}};
    all.insert(all.end(), _parameters.begin(), _parameters.end());
    _sent->form = ServerWire::WriteRequest(all);
}

bool ServerCall::IsOpen() const
{
    return _sent->number == ServerRequestManager::Instance().LogIn();
}

Json ServerCall::PublishToJsonClass() const
{
    Json args = Json::Object(), result;
    for (const auto& [name, value] : _parameters)
        args.Set(name, value);
    result.Set("args", args).Set("api", "/" + ApiSpec::Instance().PathOf(_api));
    return result;
}
