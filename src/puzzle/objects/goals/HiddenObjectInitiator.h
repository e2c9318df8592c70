#pragma once
#include "puzzle/level/HiddenObjData.h"

class StageData;

/// Finds the places of the creatures: those that the level names, and others by chance, on its ice. Large
/// ones that find no room become small ones.
namespace HiddenObjectInitiator {

std::vector<HiddenObjInfo> InitHiddenObjects(const StageData& inLevel);

} // namespace HiddenObjectInitiator
