#pragma once
#include "base/Callback.h"
#include "server/data/records/Mailbox.h"

/// Tells the server when a friend, named by his user id, was last sent a heart or asked for one. What makes
/// no sense is logged, and calls nobody back.
namespace HeartInteractionHelper {
/// The error's code, and what the player may read of it.
using OnServerError = Callback<int, const std::string&>;

/// His platform id; "" for who is no friend.
std::string GetKakaoServiceID(std::string_view inUserId);
void Interact(std::string_view inUserId, EMessageType inType, bool inUpdateTime, Callback<> inOnSuccess,
              OnServerError inOnServerError);
void Wakeup(std::string_view inUserId, Callback<> inOnSuccess, OnServerError inOnServerError);
} // namespace HeartInteractionHelper
