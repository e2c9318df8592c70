#pragma once
#include "ui/MrvPopup.h"

/// Says that a real prize is on its way.
class PopupDeliveryComplete : public MrvPopup {
public:
    void OnButtonEvent(Ref<Button>) override { Close(); }
};
