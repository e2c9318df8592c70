#pragma once

/// The numbers of a stage for its result. Not built yet: nothing is counted.
class InGameDataManager {
public:
    static InGameDataManager& It()
    {
        static InGameDataManager manager;
        return manager;
    }

    void Init() {}
    void AddRemovedBlockType(int /*inType*/, int /*inCount*/) {}
    void AddCreatedSpecialBlockType(int /*inType*/, int /*inCount*/) {}
};
