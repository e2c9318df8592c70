#pragma once
#include "base/Lists.h"
#include "engine/Component.h"

/// The scenes that the town plays by itself. Not built yet, but for what waits for the player's arrival: none
/// plays.
class WorldMapScriptEventManager : public Component {
public:
    enum class EEnteranceEvent { FIRST_ENTERANCE, STAGE_CLEAR, STAGE_FAILED };
    static void AddEnteranceEvent(EEnteranceEvent inEvent) { Lists::AddOnce(_enteranceEvents, inEvent); }
    static void RemoveEnteranceEvent(EEnteranceEvent inEvent) { std::erase(_enteranceEvents, inEvent); }
    static bool HasEnteranceEvent(EEnteranceEvent inEvent) { return Lists::Has(_enteranceEvents, inEvent); }
    static void ClearAllEnteranceEvents() { _enteranceEvents.clear(); }

    Routine StartEnteranceEvent() { co_return; }
    void StartIdleEvent() {}
    void StopIdleEvent() {}
    bool PlayScriptEvent(Callback<bool>, const std::string& /*inScriptName*/, bool /*inOverwrite*/)
    {
        return false;
    }
    void PlayCharacterClickEvent(const std::string& /*inCharacterId*/) {}
    void Clear() {}

private:
    static inline std::vector<EEnteranceEvent> _enteranceEvents;
};
