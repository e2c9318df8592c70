#pragma once
#include "ui/MrvPopup.h"

/// The list of what the town needs. Not built yet: it can't be opened.
class PopupNormalMissionList : public MrvPopup {
public:
    enum class EParam { I_AREA_ID, S_MISSION_ID, B_TUTORIAL };
};
