#pragma once
#include "puzzle/items/tutorial/IngameTutoSceneData.h"

/// Reads the scenes of a lesson. What is missing or damaged has none.
class IngameTutorialSceneImporter {
public:
    using Scenes = std::vector<IngameTutoSceneData>;

    /// From the package.
    Scenes Import(int inId);
    /// From a stage's row, where it is packed like the level.
    Scenes ImportByCompressedData(std::string_view inData);
    Scenes Parse(const Json& inNode);
    static IngameTutoSceneData ParseSceneData(const Json& inNode, int inTutoId);

    /// Of what was read last: the moves that are left when it begins; below 0 for the start of the stage.
    int BeginTurn() const { return _beginTurn; }

private:
    int _beginTurn = -1;
};
