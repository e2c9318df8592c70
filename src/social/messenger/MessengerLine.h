#pragma once
#include "base/Json.h"
#include "engine/Component.h"
#include "social/messenger/KGSession.h"

/// What the calls of the messenger share: the way to it, and the session. That lies in a file of its own, so
/// that the player stays logged in when the preferences are wiped.
class MessengerLine : public Component {
public:
    static MessengerLine& Instance();
    /// Real seconds after which a call without an answer has failed.
    static inline float TIMEOUT = 15;
    static std::string SessionFile();

    /// Nobody is logged in until the messenger says so.
    void Begin() { player = {}; }
    /// The answer is empty when the call has failed. What it says of the session is taken before.
    using OnAnswer = std::function<void(const KGResult&, const Json& inAnswer)>;
    void Ask(const char* inCall, Json inArguments, OnAnswer inOnAnswer);
    void Ask(const char* inCall, Json inArguments, KGCallback<> inCallback);
    /// The secret by which the messenger knows the guest and the account of this home folder.
    std::string HomeKey();

    KGInternalApplication::Configuration configuration;
    std::string languageCode, countryCode;
    KGPlayer player;

private:
    Routine Co_Ask(const char* inCall, std::string inRequest, OnAnswer inOnAnswer);
    void TakeSession(const Json& inSession);
};
