#pragma once
#include "engine/Routine.h"

class Json;
class ServerCall;

/// What the player can do with the friends that he has ticked.
enum class EFriendAction { SEND_HEART, REQUEST_HEART, INVITE };

/// One sending to friends: a message of the platform to each, then one batch to the server for those who got
/// it. Nothing changes in the user model before the server has agreed. It lives in the step that awaits it.
class SendingRun : public Tracked {
public:
    /// The seconds between its two toasts.
    static constexpr float BETWEEN_TOASTS = 1.5f;
    /// How many invitations the player has sent today. The days are those of the device's time zone.
    static int InvitationsToday();

    explicit SendingRun(EFriendAction inAction) : _action(inAction) {}
    ~SendingRun() override { ShowSpinner(false); }

    /// Behind the spinner. Friends go by their platform ids.
    Routine Co_Send(std::vector<std::string> inFriends);
    /// Whatever it has answered.
    bool HasAskedServer() const { return _hasAskedServer; }
    /// The toast for those who got it; false when there are none.
    bool TellDelivered() const;
    /// The toast for those who didn't.
    void TellRefused() const;

private:
    void SendMessages(const std::vector<std::string>& inFriends);
    void Classify(const std::string& inFriend, bool inIsSuccess, int inCode);
    Json ChangedFriends() const;
    std::vector<std::string> Receivers() const;
    std::vector<std::string> AnsweredRequests() const;
    ServerCall Batch(const std::vector<std::string>& inAnsweredRequests) const;
    void ShowSpinner(bool inIsShown);

    const EFriendAction _action;
    std::vector<std::string> _delivered, _refused, _overLimit;
    int _unanswered = 0;
    bool _hasAskedServer = false, _showsSpinner = false;
};
