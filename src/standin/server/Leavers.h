#pragma once
#include "standin/server/PlayerCall.h"

/// Players who have asked for their accounts to be deleted. They may change their minds for 30 days; then
/// nothing in the server's file names them any more, and who logs in with the same account begins anew.
namespace Leavers {
/// Who asks twice has left the first time.
void Add(const PlayerCall& inCall);
void Remove(const PlayerCall& inCall);

/// Makes the list agree with the players' marks, which are all that an older program knows. Whoever is marked
/// without a time has asked now.
void Prepare(Database& ioFile, double inNow);
/// One of those whose time has come. Within the transaction of a request, which hears nothing of it.
void Forget(Database& ioFile, double inNow);
} // namespace Leavers
