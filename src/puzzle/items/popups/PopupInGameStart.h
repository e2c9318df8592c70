#pragma once
#include "puzzle/items/tutorial/InGameItemTutorial.h"
#include "ui/MrvPopup.h"

class GaugeBar;
class StageEntryPanel;

/// The last step before a stage: what it asks for, and what to take along. Starting it costs a heart; who has
/// none is led to the shop. STAGE_ID says which stage: "STAGE_12".
class PopupInGameStart : public MrvPopup, public I_WorldMapUI {
public:
    enum class EParam { STAGE_ID };

    bool TopUIEnable() const override { return false; }
    bool BottomUIEnable() const override { return false; }

    /// From the bubble to the event that it tells of.
    void OnClickGotoEventWaffle();

    void OnButtonEvent(Ref<Button> inButton) override;
    void OnAndroidBackbutton() override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    void SetMyWaffleCount();
    void CheckItemTutorial();
    void OnItemTouched(const InGameItemTutorial::InGameItemTutoMsg& inMessage);
    void StartGame();
    void OnAnswered(bool inIsAccepted);
    Routine Co_StartGame();
    void OpenHeartShop();
    void OpenItemShop(int inItemId);
    std::string StageId() const { return GetParam<std::string>(EParam::STAGE_ID); }

    Ref<StageEntryPanel> _panel;
    /// How far the player is in the event that collects butterflies.
    Ref<SceneObject> OBJ_event_bubble;
    Ref<GaugeBar> _eventGauge;

    /// The item that is new in this stage, and its lesson; until it is taken along the stage can't be
    /// started.
    int _tutoItemId = -1;
    Ref<InGameItemTutorial> _ingameItemTutorial;
    bool _btnTouchable = true;
};
