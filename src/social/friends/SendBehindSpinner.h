#pragma once
#include "foundation/GameServices.h"
#include "server/client/request/ServerCall.h"

/// The spinner shows until the answer, and goes also when nobody waits for that any more.
inline void SendBehindSpinner(const ServerCall& inCall, Callback<bool> inOnAnswer = {})
{
    Services.ShowLoading(true);
    inCall.Send(Callback<bool>::Free([=](bool inIsSuccess) {
        Services.ShowLoading(false);
        inOnAnswer(inIsSuccess);
    }));
}
