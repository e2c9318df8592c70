#include "puzzle/session/StageRun.h"

static int NUMBER = DelayedCall::NO_STAGE + 1;

DelayedCallObject StageRun::Later(float inSeconds, Callback<> inCallback)
{
    return DelayedCall::Instance().Call(inSeconds, std::move(inCallback), NUMBER);
}

void StageRun::End()
{
    DelayedCall::Instance().StopStage(NUMBER++);
}
