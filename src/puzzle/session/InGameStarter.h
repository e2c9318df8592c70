#pragma once
#include "base/Common.h"

/// Opens stages. They are named by their ids, "STAGE_12".
namespace InGameStarter {
/// Makes the stage's level the current one. False when there is no such stage.
bool Load(std::string_view inStageId);
/// False when there is no such stage.
bool Start(std::string_view inStageId);
/// The same level again, from the beginning.
void Restart();
} // namespace InGameStarter
