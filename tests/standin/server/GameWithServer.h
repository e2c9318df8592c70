#pragma once
#include "base/Kept.h"
#include "engine/TestFrames.h"
#include "engine/TestPackage.h"
#include "foundation/GameServices.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/client/request/ApiSpec.h"
#include "server/client/request/ServerRequestManager.h"
#include "standin/server/GameServerHost.h"

/// The game's side of the server, and a server of its own to talk to. A test writes the tables that it needs
/// first.
class GameWithServer : public TestFrames {
protected:
    ~GameWithServer() override
    {
        ServerRequestManager::Instance().sceneObject().DestroyNow();
        ServerModel::Instance().Clear();
    }

    /// Again with the tables as they are now, at the same address.
    void StartServer(const Ref<IServerStatic>& inStatics = {})
    {
        const std::string address = host ? host->Address() : ":0";
        host.reset();
        host.emplace(GameServerHost::THIS_MACHINE, *Text::ToInt(address.substr(address.rfind(':') + 1)),
                     Disk::DataFolder() + "/players.db");
        ApiSpec::Instance().ServerUrl() = host->Address() + "/";
        ServerRequestManager::Instance().Initialize(inStatics, ServerModel::Instance());
        Services.SignedInUser = [] { return GameServices::SocialUser{"g_7"}; };
        Services.IsGuest = [] { return false; };
    }
    /// False when the call failed.
    static bool Send(const ServerCall& inCall)
    {
        std::optional<bool> isSuccess;
        inCall.Send(Callback<bool>::Free([&](bool inIsSuccess) { isSuccess = inIsSuccess; }));
        while (!isSuccess)
            FrameLoop::Step();
        return *isSuccess;
    }

private:
    // The server reads them too, so they are given back when it is gone.
    const Kept<GameServices> _services{Services};
    const Kept<ApiSpec> _spec{ApiSpec::Instance()};

protected:
    TestPackage package;
    std::optional<GameServerHost> host;
};
