#pragma once
#include "engine/Component.h"

class Animator;

/// Marks the missions' button: once for each mission, or group, that is new, and while one brings a gift.
class WorldMapMissionButton : public Component {
public:
    /// Asks it to look again.
    struct SetMissionNewIcon {};
    void setMissionNewIcon();

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override { _isNewIcon = false; }
    void OnStart() override;
    void OnShow() override;

private:
    Ref<Animator> _newIconAnimator;
    static inline bool _isNewIcon = false;
};
