#pragma once
#include "engine/Component.h"

/// Announces the missions that come next. Not built yet.
class NextMissionUI : public Component {
public:
    void BeginMissionPanel(const std::string& /*inMissionId*/, float /*inDuration*/) {}
    void EndMissionPanel(const std::string& /*inMissionId*/) {}
    bool CheckNextMissionShowing() const { return false; }
};
