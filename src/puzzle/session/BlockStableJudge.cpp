#include "puzzle/session/BlockStableJudge.h"
#include "puzzle/board/NotBuiltYet.h"

BlockStableJudge& BlockStableJudge::It()
{
    static BlockStableJudge manager;
    return manager;
}

void BlockStableJudge::Init(Callback<> onStable)
{
    NotBuiltYet();
}

void BlockStableJudge::AdvanceTime()
{
    NotBuiltYet();
}

bool BlockStableJudge::CheckStable(bool inDeepCheck)
{
    NotBuiltYet();
    return {};
}
