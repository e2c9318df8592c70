#pragma once
#include "server/client/request/ServerCall.h"

/// What a try at a stage costs: one of each item that is taken along, and a heart.
///
///     StageFee::Due(stage, false).Send({this, &PopupInGameStart::OnAnswered});
namespace StageFee {
/// A try was asked for, and nobody knows whether it is paid. Whatever has been chosen since, it is the next
/// one.
bool IsOpen();
/// The call that pays for the next try. Only the first one begins with full hearts, and may be free.
const ServerCall& Due(int inStage, bool isRestart);
/// Gives the player what he has paid for.
void TakeItems();
} // namespace StageFee
