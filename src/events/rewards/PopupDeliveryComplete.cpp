#include "events/rewards/PopupDeliveryComplete.h"
#include "ui/PopupAttribute.h"

POPUP(PopupDeliveryComplete, .local_path = "Prefabs/UI/Popup/Event/PopupDeliveryComplete");
