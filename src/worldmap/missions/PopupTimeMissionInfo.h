#pragma once
#include "ui/MrvPopup.h"

/// Says how long a mission still takes. Not built yet: it can't be opened.
class PopupTimeMissionInfo : public MrvPopup {
public:
    enum class EParam { S_MISSION_ID, S_COMPLETE_MISSION_ID, B_NOT_ENOUGH_BILL };
};
