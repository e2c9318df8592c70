#pragma once
#include "engine/Component.h"

namespace MRVFramework {
class IAnimatable {
public:
    virtual void AdvanceTime(float inDeltaTime) = 0;
};

/// Passes the time of each frame on to whoever asks for it, in three rounds.
class MonoJuggler : public Component {
public:
    enum EUpdateType { PREVIOUS, NOW, POST };

    static MonoJuggler& it();

    /// Each round has an object once at most.
    void Add(Ref<IAnimatable> inObject, EUpdateType inType);
    void Remove(Ref<IAnimatable> inObject, EUpdateType inType);
    bool Contains(Ref<IAnimatable> inObject, EUpdateType inType) const;
    int Count(EUpdateType inType) const { return int(_rounds[inType].size()); }

protected:
    void OnUpdate() override;

private:
    using Round = std::vector<Ref<IAnimatable>>;
    std::array<Round, 3> _rounds;
};
} // namespace MRVFramework
