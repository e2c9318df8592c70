#pragma once
#include "engine/Component.h"
#include "puzzle/cells/TypeMap.h"

class GravityEffectData;

/// Shows an idle player which way blocks fall: arrows light up one after the other along the paths that the
/// level gives. The effect layer of the stage derives from it to draw them.
class GravityEffector : public Tracked {
public:
    /// The layer runs the display.
    GravityEffector(Component& inLayer, const GravityEffectData& inPaths);
    ~GravityEffector() override { Clear(); }

    void ShowEffect();
    /// Stops what is shown.
    void Clear() { _effect.Stop(); }

protected:
    virtual void ShowArrow(int inIndex, float inDegrees) = 0;
    /// The last-move bonus or a tutorial has the stage.
    virtual bool IsHeldBack() const = 0;

private:
    void AddPath(int inIndex, size_t inLayer, const GravityEffectData& inPaths, CellSet& ioVisited);
    Routine Co_ShowLayers();

    Ref<Component> _layer;
    /// The cells that light up together.
    std::vector<std::vector<int>> _layers;
    RoutineHandle _effect;
};
