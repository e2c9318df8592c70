/*
 * Sends template messages and changes the player's message setting, all through MessengerLine.
 * Invitations and game messages share one path and differ only in the name of the call. The
 * setting is read from the current player's profile at each use, because an answer may have
 * replaced that profile.
 */
#include "social/messenger/KGKakaoTalkMessage.h"
#include "app/popups/SimplePopup.h"
#include "social/messenger/MessengerLine.h"

namespace {
void Send(const char* inCall, const KGKakaoProfile* inTo, std::string_view inTemplateId,
          const Json& inArguments, KGCallback<> inCallback)
{
    // A null inTo goes out as id 0.
    Json message = Json().Set("to", inTo ? inTo->serviceUserId : int64_t(0)).Set("template", inTemplateId);
    MessengerLine::Instance().Ask(inCall, message.Set("arguments", inArguments), inCallback);
}

bool IsAllowed()
{
    // A guest holds the other alternative of the variant, so get_if gives null and he counts as
    // not allowing messages.
    const auto* profile = std::get_if<KGKakaoProfile>(&KGLocalPlayer::currentPlayer().idpProfile);
    return profile && profile->isAllowedMessage;
}
} // namespace

void KGKakaoTalkMessage::SendNewInviteMessage(const KGKakaoProfile* inTo, std::string_view inTemplateId,
                                              const Json& inArguments, KGCallback<> inCallback)
{
    Send("invite", inTo, inTemplateId, inArguments, inCallback);
}

void KGKakaoTalkMessage::SendNewGameMessage(const KGKakaoProfile* inTo, std::string_view inTemplateId,
                                            const Json& inArguments, KGCallback<> inCallback)
{
    Send("message", inTo, inTemplateId, inArguments, inCallback);
}

// The question is whether to change the setting, so that the back key leaves it as it is.
void KGKakaoTalkMessage::ShowAllowMessageSettingView(KGCallback<bool> inCallback)
{
    const auto change = Callback<>::Free([=] {
        // The wanted value is worked out when the player says yes. MessengerLine takes the session
        // from the answer before this callback runs, so the second IsAllowed() can already see the
        // new profile.
        MessengerLine::Instance().Ask(
            "allow", Json().Set("allowed", !IsAllowed()),
            [=](const KGResult& inResult, auto&) { inCallback(inResult, IsAllowed()); });
    });
    // Saying no also reports a successful result, with the setting unchanged.
    SimplePopup::Alert_YesNo(IsAllowed() ? "MESSENGER_SETTING_TURN_OFF" : "MESSENGER_SETTING_TURN_ON", change,
                             Callback<>::Free([=] { inCallback(KGResult(), IsAllowed()); }),
                             {.titleText = "MESSENGER_SETTING_TITLE"});
}
