#pragma once
#include "engine/SceneObject.h"

/// Shows at the finger how much of a long press is over.
class WorldMapTouchProgressBar : public Component {
public:
    /// 0 hides it.
    void SetRatio(float inRatio);
    void Fields(FieldList& f) override { f("_parts", _parts); }

private:
    std::vector<Ref<SceneObject>> _parts;
};
