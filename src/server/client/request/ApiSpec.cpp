#include "server/client/request/ApiSpec.h"
#include "foundation/settings/PackageSettings.h"

ApiSpec& ApiSpec::Instance()
{
    static ApiSpec instance = ReadSettings<ApiSpec>("ApiSpec");
    return instance;
}

void ApiSpec::Fields(FieldList& f)
{
    f("urlPostfix", urlPostfix)("devServerUrl", devServerUrl)("devStabelServerUrl", devStabelServerUrl)(
        "stageServerUrl", stageServerUrl)("serviceServerUrl", serviceServerUrl)("scrambler", scrambler)(
        "server_methods", server_methods);
    f("pages", pages);
}

std::string& ApiSpec::ServerUrl()
{
    std::string* const urls[] = {&devServerUrl, &devStabelServerUrl, &stageServerUrl, &serviceServerUrl};
    return *urls[MrvBuildSettings::Deploy()];
}

std::string ApiSpec::PathOf(EServerMethod inApi) const
{
    const auto setting = std::ranges::find(server_methods, inApi, &ServerMethodSetting::method);
    return Text::Format("{0}/v{1}", ::PathOf(inApi), setting == server_methods.end() ? 1 : setting->version);
}
