#include "foundation/settings/MrvAttributionConfiguration.h"
#include "base/Log.h"
#include "foundation/settings/MrvBuildSettings.h"

COMPONENT(MrvAttributionConfiguration);

static Ref<MrvAttributionConfiguration> STARTED;

void MrvAttributionConfiguration::Fields(FieldList& f)
{
    f("appGUID_iOS", _appGUID_iOS)("appGUID_Android", _appGUID_Android)("partnerName", _settings.partnerName)(
        "requestAttributionCallback", _settings.requestAttributionCallback)(
        "appAdLimitTracking", _settings.appAdLimitTracking)("logLevel", _settings.logLevel);
}

void MrvAttributionConfiguration::OnCreate()
{
    if (STARTED) {
        Log::Info("ALREADY INITIALIZED: the attribution service can be started only once");
        sceneObject().Destroy();
        return;
    }
    sceneObject().SetName("MrvAttributionConfiguration");
    sceneObject().KeepAcrossScenes();
    STARTED = this;

    _settings.appId = _appGUID_Android;
    if (_settings.appId.empty())
        Log::Error("MrvAttributionConfiguration::OnCreate->platformAppGUID 값이 잘못 되었어요.");
    ChooseLogLevel();
    if (AttributionService::Current)
        AttributionService::Current->Start(_settings);
}

void MrvAttributionConfiguration::ChooseLogLevel()
{
    switch (MrvBuildSettings::Deploy()) {
    case MrvBuildSettings::SERVICE:
        _settings.logLevel = AttributionService::ERROR;
        break;
    case MrvBuildSettings::DEV:
    case MrvBuildSettings::DEV_STABLE:
    case MrvBuildSettings::STAGE:
        _settings.logLevel = AttributionService::DEBUG;
        break;
    default:
        Log::Error("MrvAttributionConfiguration::ChooseLogLevel->DEPLOY 값이 잘못 되었어요.");
    }
}
