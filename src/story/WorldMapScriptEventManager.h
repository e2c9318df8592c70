#pragma once

/// What waits to be shown when the player comes to the world map. Not built yet: nothing is kept.
class WorldMapScriptEventManager {
public:
    enum EEnteranceEvent { STAGE_CLEAR = 1, STAGE_FAILED = 2 };
    static WorldMapScriptEventManager& Instance()
    {
        static WorldMapScriptEventManager manager;
        return manager;
    }
    void AddEnteranceEvent(EEnteranceEvent) {}
    void RemoveEnteranceEvent(EEnteranceEvent) {}
};
