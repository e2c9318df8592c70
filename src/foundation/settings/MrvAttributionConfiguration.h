#pragma once
#include "engine/SceneObject.h"

/// The service that finds out which advertisement a player came from.
class AttributionService {
public:
    enum ELogLevel { NONE, ERROR, WARN, INFO, DEBUG, TRACE };
    struct Settings {
        ELogLevel logLevel = DEBUG;
        std::string appId;
        bool requestAttributionCallback = false;
        bool appAdLimitTracking = false;
        std::string partnerName;
    };
    virtual ~AttributionService() = default;
    virtual void Start(const Settings& inSettings) = 0;
    /// Nobody waits for it. The data is JSON as text, or "".
    virtual void Send(const std::string& inEvent, const std::string& inData) = 0;

    /// The build's service; without one nobody is traced.
    static inline std::unique_ptr<AttributionService> Current;
};

/// Stands in the first scene and starts the attribution service, once in the life of the game.
class MrvAttributionConfiguration : public Component {
public:
    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    void ChooseLogLevel();

    std::string _appGUID_iOS, _appGUID_Android;
    AttributionService::Settings _settings;
};
