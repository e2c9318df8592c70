#pragma once
#include "base/Json.h"
#include "social/messenger/KGPlayer.h"

/// What players write to each other through the messenger: templates that it knows by their ids.
namespace KGKakaoTalkMessage {
/// Both fail without a profile.
void SendNewInviteMessage(const KGKakaoProfile* inTo, std::string_view inTemplateId, const Json& inArguments,
                          KGCallback<> inCallback);
void SendNewGameMessage(const KGKakaoProfile* inTo, std::string_view inTemplateId, const Json& inArguments,
                        KGCallback<> inCallback);
/// Asks the player whether he takes messages from the game, and tells whether he does afterwards.
void ShowAllowMessageSettingView(KGCallback<bool> inCallback);
} // namespace KGKakaoTalkMessage
