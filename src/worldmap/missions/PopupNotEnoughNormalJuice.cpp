#include "worldmap/missions/PopupNotEnoughNormalJuice.h"
#include "ui/PopupManager.h"
#include "worldmap/town/WorldMapMessages.h"

POPUP(PopupNotEnoughNormalJuice,
      .local_path = "Prefabs/UI/Popup/WorldMap/MissionList/PopupNotEnoughNormalJuice");

void PopupNotEnoughNormalJuice::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_confirm", BTN_confirm);
}

// Who goes to the stage doesn't come back to this popup's opener.
void PopupNotEnoughNormalJuice::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton != BTN_confirm)
        return Close();
    _callback =
        Callback<const Hashtable&>::Free([](auto&) { Publish(MessageWorldMapUI::MessageStartPuzzle{}); });
    PopupManager::Instance().CloseAll(false);
}
