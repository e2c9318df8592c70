#pragma once
#include "base/Common.h"

/// Opens stages. They are named by their ids, "STAGE_12".
namespace InGameStarter {
/// Makes the stage's level the current one. False when there is no such stage, or its board is not 11 by 9.
bool Load(std::string_view inStageId);
/// False when it can't be loaded.
bool Start(std::string_view inStageId);
/// The same level again, from the beginning.
void Restart();
} // namespace InGameStarter
