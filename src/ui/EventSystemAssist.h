#pragma once
#include "engine/Component.h"

/// Fingers are not steady: a press becomes a drag after half a centimetre on whatever screen.
class EventSystemAssist : public Component {
protected:
    void OnCreate() override;
};
