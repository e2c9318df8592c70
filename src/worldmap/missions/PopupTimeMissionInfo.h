#pragma once
#include "base/DateTime.h"
#include "server/data/rows/Mission.h"
#include "ui/MrvPopup.h"

class Figure;
class Label;

/// Says how long a mission still takes, and what it costs to finish it now. It spends nothing: its opener
/// finds the player's wish among its parameters.
class PopupTimeMissionInfo : public MrvPopup, public I_WorldMapUI {
public:
    /// It is told the first. It answers with the second when the mission is to be finished, and with the
    /// third when the player wanted to pay and can't.
    enum class EParam { S_MISSION_ID, S_COMPLETE_MISSION_ID, B_NOT_ENOUGH_BILL };

    void SetUI(const std::string& inMissionId);
    void OnPayForBill();
    void OnComplete();
    /// Leaves without an answer, whatever mission is named.
    void OnCallback(const std::string&) { Exit(); }

    bool TopUIEnable() const override { return true; }
    bool BottomUIEnable() const override { return false; }
    void OnButtonEvent(Ref<Button> inButton) override;
    void OnAndroidBackbutton() override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;

private:
    Routine Co_CountDown(DateTime inCompleteTime);
    Routine Co_Pay();

    Ref<SceneObject> OBJ_cashFadeOut;
    Ref<Button> BTN_close, BTN_buy, BTN_complete;
    Ref<Label> TXT_content, TXT_remainTime, TXT_price, TXT_cash_fade;
    Ref<Figure> m_spine;

    ServerStatics::Mission _mission;
    int _currentBillCount = 0;
    /// He has paid: nothing else counts any more.
    bool isFadeoutAnim = false;
};
