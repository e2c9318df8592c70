#pragma once
#include "engine/Component.h"
#include "worldmap/characters/Pathfinding.h"

/// Answers who asks for a way through the town: with its next update, never inside the question.
class PathRequestManager : public Component {
public:
    /// Made when it is first needed; it ends with the town.
    static PathRequestManager& Instance();
    void RequestPath(const PathRequest& inRequest);
    void FinishedProcessingPath(PathResult inResult) { _results.push_back(std::move(inResult)); }

protected:
    void OnUpdate() override;

private:
    static inline Ref<PathRequestManager> _instance;
    std::vector<PathResult> _results;
};
