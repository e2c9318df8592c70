#pragma once
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/api/EServerMethod.h"

/// Where the game server is, and what it has agreed on with the game: "ApiSpec" in the package.
class ApiSpec {
public:
    /// Read at the first call, and kept.
    static ApiSpec& Instance();
    void Fields(FieldList& f);

    /// Of this kind of build; it ends with "/".
    std::string& ServerUrl();
    /// "stage/info/set/v1"
    std::string PathOf(EServerMethod inApi) const;
    /// Of one of `pages`.
    std::string AddressOf(std::string_view inPage) { return ServerUrl() + pages[inPage].Text(); }

    std::string devServerUrl, devStabelServerUrl, stageServerUrl, serviceServerUrl;
    /// Ends every address.
    std::string urlPostfix;
    /// Where web pages lie at the server, by name: those that are needed before there is a table to name
    /// them.
    Json pages;
    /// The keys that requests are scrambled with come from this text.
    std::string scrambler;

    struct ServerMethodSetting {
        void Fields(FieldList& f) { f("method", method)("version", version); }
        EServerMethod method = EServerMethod::MAX;
        int version = 1;
    };
    /// Those that are past their first version.
    std::vector<ServerMethodSetting> server_methods;
};
