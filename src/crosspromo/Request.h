#pragma once
#include "base/Callback.h"
#include "crosspromo/data/Enums.h"
#include "crosspromo/data/Model.h"
#include "engine/Component.h"
#include "server/client/request/ServerWire.h"
#include <deque>

namespace CrossPromotion {
class Manager;

namespace Server {
/// Where the promotion server is, and what it has agreed on with the game: "CrossPromotion" in the package.
struct Settings {
    static Settings& Instance();
    void Fields(FieldList& f);
    /// Of that kind of build: "127.0.0.1:8084".
    std::string& Host(DEPLOY inDeploy);

    std::string devHost, stageHost, serviceHost;
    /// The keys that requests are scrambled with come from this text.
    std::string scrambler;
};

/// Sends the calls to the promotion server, one after the other. It shows nothing and repeats nothing.
class Request : public Component {
public:
    enum API {
        none,
        getStatics,
        getUserPromos,
        getAllUserPromo,
        requestUserPromos,
        requestCompleteUserPromos,
        requestCancelUserPromos,
        updateUserPromoVals,
        updateUserPromoTypes
    };
    struct RequestData {
        API api = none;
        std::string formData;
        Callback<bool> callback;
    };

    /// Forgets the calls that wait; one that is under way goes on.
    void Initialize(Ref<Manager> inManager, std::string inDeviceId);
    void RequestAPI(Callback<bool> inCallback, API inApi, const ServerWire::Parameters& inParameters);
    int callQueueCnt() const { return int(_serverCallQue.size()); }
    bool IsWaitingForServerResponse() const { return _isSending || !_serverCallQue.empty(); }
    /// Of the call that has ended last.
    const std::optional<Error>& error() const { return _error; }

    std::string URL() const;
    /// "" for `none`.
    std::string GetURL(API inApi) const;
    /// Hands an answer to the manager, also one with an error. False when it can't be read.
    bool ParseServerResponse(API inApi, const std::string& inText);

private:
    void CallNextAPI();
    Routine Co_Request(RequestData inRequest);

    Ref<Manager> _manager;
    std::string _device_id;
    std::deque<RequestData> _serverCallQue;
    bool _isSending = false;
    std::optional<Error> _error;
};
} // namespace Server
} // namespace CrossPromotion
