/*
 * Finds a stage by comparing text ids; the first match wins.
 */
#include "server/data/rows/Stage.h"
#include "server/data/statics/Statics.h"

const ServerStatics::Stage* ServerStatics::Stage::GetById(std::string_view inStageId)
{
    return Statics::Instance().stage.First([&](auto& inRow) { return inRow.id == inStageId; });
}
