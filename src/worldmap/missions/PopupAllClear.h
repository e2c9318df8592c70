#pragma once
#include "ui/MrvPopup.h"

/// Says that all stages are cleared. Not built yet: it can't be opened.
class PopupAllClear : public MrvPopup {};
