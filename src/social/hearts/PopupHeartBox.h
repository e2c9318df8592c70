#pragma once
#include "ui/MrvPopup.h"
/// Not built yet.
struct PopupHeartBox : MrvPopup {
    enum class TabMenu {};
};
