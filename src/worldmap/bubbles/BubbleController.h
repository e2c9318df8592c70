#pragma once
#include "base/Callback.h"

/// The bubbles over friends and structures. Not built yet: none is shown.
class BubbleController : public Tracked {
public:
    void ShowWorldObjectBubble(Callback<>, const std::string& /*inMissionId*/) {}
    void CloseObjectBubble(const std::string& /*inMissionId*/) {}
    void CloseCharacterBubble(const std::string& /*inCharacterId*/) {}
    void Clear() {}
};
