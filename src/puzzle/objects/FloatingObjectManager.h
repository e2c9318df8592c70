#pragma once

/// The pads that swim on the water. Not built yet: they are seen by the rules where the level has them.
class FloatingObjectManager {
public:
    static FloatingObjectManager& It()
    {
        static FloatingObjectManager manager;
        return manager;
    }

    void Init() {}
    void Clear(bool /*isRestart*/) {}
};
