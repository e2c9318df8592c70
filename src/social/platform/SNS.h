#pragma once
#include "base/Event.h"
#include "base/Json.h"
#include "base/OrderedMap.h"

struct KGKakaoProfile;

/// The social platform that the player is logged in to: who he is there, and who his friends are. The game
/// asks `SNS::Instance` and never needs to know which platform answers.
///
///     SNS::SetPlatform(SNS::EPlatform::KAKAO);
///     SNS::Instance->OnLogout.Add(this, &TitleSceneMain::OnInvalidSnsSession);
///     SNS::Instance->Initialize();
///     co_await Until([] { return SNS::Instance->isLogin(); });
namespace SNS {
enum class EPlatform { STANDALONE, KAKAO, FACEBOOK, LINE };
/// ERROR: the last call of the platform has failed.
enum class EStatus { ERROR = -2, UNREGISTERED, LOGOUT, LOGIN };
enum class EConnectStatus { NONE, SUCCEESS, ALREADY_USED, FAIL };

/// The player or one of his friends. A platform may answer with what it knows now, in place of what was set.
class User {
public:
    virtual ~User() = default;

#define PROPERTY(Type, name)                                                                                 \
public:                                                                                                      \
    virtual Type name() const                                                                                \
    {                                                                                                        \
        return _##name;                                                                                      \
    }                                                                                                        \
    virtual void set_##name(Type inValue)                                                                    \
    {                                                                                                        \
        _##name = std::move(inValue);                                                                        \
    }                                                                                                        \
                                                                                                             \
private:                                                                                                     \
    Type _##name{};

    /// What the game server knows as "platform_id".
    PROPERTY(std::string, id)
    PROPERTY(std::string, playerId)
    PROPERTY(std::string, uuid)
    PROPERTY(std::string, nickname)
    /// The address of a picture.
    PROPERTY(std::string, thumbnail)
    /// Whether he takes messages from the game.
    PROPERTY(bool, allowedMessage)
    PROPERTY(std::string, kakaoTalkOS)
    /// Shows the game server who logs in. Never logged.
    PROPERTY(std::string, accessToken)
    PROPERTY(bool, supportedDevice)
    PROPERTY(std::string, countryISO)
    PROPERTY(std::string, carrier)
    PROPERTY(int, remainingInviteCount)
    PROPERTY(int, remainingGroupMessageCount)
#undef PROPERTY

public:
    /// As others read it: without signs that fonts can't show, and never long. "UNKNOWN_USER_NAME" for none.
    std::string GetNickname() const;
    virtual void DecrRemainingInviteCount(int inCount);

    virtual void ImportFromJSON(const Json& inNode);
    /// What becomes of inRoot is up to the kind of user.
    virtual Json ExportToJSON(Json inRoot = {}) const;
    std::string ToString() const
    {
        return ExportToJSON().ToText();
    }

    virtual void UpdateServiceId(std::string_view) {}
    virtual void SettingForEditor() {}
    virtual void GuestLogin(Callback<>) {}
};
using Users = std::vector<std::shared_ptr<User>>;

/// What every platform offers. Failures never throw: they show in `status`, `OnError` and the callbacks.
class IData : public Tracked {
public:
    /// After every answer to a log-in, also a failed one, which raises `OnError` first.
    Event<> OnLogin;
    Event<EConnectStatus> OnConnect;
    /// Also when `Initialize` finds nobody logged in.
    Event<> OnLogout;
    Event<int, const std::string&> OnError;
    /// Whether the player takes messages from now on.
    Event<bool> OnChangedMessageStatus;

    /// nullptr while nobody is logged in.
    User* me() const { return _me.get(); }
    /// Those who can be invited, those who play, all, and those whom the platform would invite.
    Users noAppFriends, hasAppFriends, friends, recommendedInvitableFriends;
    OrderedMap<std::string, std::shared_ptr<User>> friendsByServiceUserId;

    EStatus status() const { return _status; }
    int lastErrorCode() const { return _lastErrorCode; }
    const std::string& lastErrorMessage() const { return _lastErrorMessage; }
    bool isLogin() const { return _status == EStatus::LOGIN; }
    bool isGuest() const { return _isGuest; }
    /// From `Logout` to its answer. Not every failure raises an event, and the status may be ERROR before.
    bool isLoggingOut() const { return _isLoggingOut; }

    /// Starts the session, which may end logged in from the last time.
    virtual void Initialize() = 0;
    virtual void Login() = 0;
    virtual void LoginAsGuest() = 0;
    /// Ties the guest to an account.
    virtual void Connect() = 0;
    virtual void Logout() = 0;
    /// Forgets the player and his friends.
    virtual void Clear() {}
    virtual void Unregister() {}

    /// Success, code and message; once for every send.
    using SendCallback = Callback<bool, int, const std::string&>;
    virtual void SendInviteMessage(SendCallback inCallback, const KGKakaoProfile* inProfile,
                                   std::string_view inTemplateId, const Json& inArguments = {}) = 0;
    virtual void SendGameMessage(SendCallback inCallback, const KGKakaoProfile* inProfile,
                                 std::string_view inTemplateId, const Json& inArguments = {}) = 0;

    virtual void ImportFrom(const Json&) {}
    virtual Json ExportTo() const { return Json::Object(); }

protected:
    std::unique_ptr<User> _me;
    EStatus _status = EStatus::LOGOUT;
    int _lastErrorCode = 0;
    std::string _lastErrorMessage;
    bool _isGuest = false, _isLoggingOut = false;
};

inline EPlatform platform = EPlatform::STANDALONE;
/// None before a platform is chosen.
inline std::unique_ptr<IData> Instance;

/// Drops the platform before, without a log-out and with all who listen to it. For one that the game doesn't
/// know only `platform` changes.
void SetPlatform(EPlatform inPlatform);
inline bool IsLogin()
{
    return Instance && Instance->me();
}
/// Answers what `GameServices` asks of the platform, whichever is chosen.
void AnswerServices();
} // namespace SNS
