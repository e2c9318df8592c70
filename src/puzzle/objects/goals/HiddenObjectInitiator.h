#pragma once
#include "puzzle/level/HiddenObjData.h"

/// Finds the places of the creatures: those that the level names, and others by chance, on the ice of the
/// current board. Large ones that find no room become small ones.
namespace HiddenObjectInitiator {

std::vector<HiddenObjInfo> InitHiddenObjects(const HiddenObjData& inData);

} // namespace HiddenObjectInitiator
