#include "foundation/settings/MrvBuildSettings.h"
#include "foundation/settings/PackageSettings.h"

MrvBuildSettings& MrvBuildSettings::Instance()
{
    static MrvBuildSettings instance = ReadSettings<MrvBuildSettings>("BuildSettings");
    return instance;
}

void MrvBuildSettings::Fields(FieldList& f)
{
    f("deploy", deploy)("dev_clientVersion", dev_clientVersion)("dev_marketVersion", dev_marketVersion)(
        "stage_clientVersion", stage_clientVersion)("stage_marketVersion", stage_marketVersion)(
        "service_clientVersion", service_clientVersion)("slackChannel", slackChannel)(
        "build_time", build_time)("build_machine", build_machine)("service_marketVersion",
                                                                  service_marketVersion)("aes_key", aes_key)(
        "script_key", script_key)("friend_set_key", friend_set_key)("local_data_key", local_data_key);
    f("mission_progress_key", mission_progress_key)("tester_file_key", tester_file_key);
    f("kakao_app_id", kakao_app_id)("kakao_app_secret", kakao_app_secret);
}

std::string MrvBuildSettings::DEPLOY_LEVEL()
{
    return NameOf(Deploy());
}

const std::string& MrvBuildSettings::CLIENT_VERSION()
{
    const MrvBuildSettings& settings = Instance();
    return IsService() ? settings.service_clientVersion
           : IsStage() ? settings.stage_clientVersion
                       : settings.dev_clientVersion;
}

int MrvBuildSettings::MARKET_VERSION()
{
    const MrvBuildSettings& settings = Instance();
    return IsService() ? settings.service_marketVersion
           : IsStage() ? settings.stage_marketVersion
                       : settings.dev_marketVersion;
}

void MrvBuildSettings::ChangeClientVersionAndMarketVersion(const std::string& inClientVersion,
                                                           int inMarketVersion)
{
    dev_clientVersion = stage_clientVersion = service_clientVersion = inClientVersion;
    dev_marketVersion = stage_marketVersion = service_marketVersion = inMarketVersion;
}

MrvPaymentSettings& MrvPaymentSettings::Instance()
{
    static MrvPaymentSettings instance = ReadSettings<MrvPaymentSettings>("PaymentSettings");
    return instance;
}

void MrvPaymentSettings::Fields(FieldList& f)
{
    f("market", market)("isDebugMode", isDebugMode);
}
