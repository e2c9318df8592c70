#pragma once
#include "server/data/rows/Shop.h"
#include "ui/MrvPopup.h"

class CashShopNormalCell;
class Figure;
class Image;
class Label;
namespace ServerStatics {
struct Events;
}

/// Sells cash for real money: six offers, and beside them the shopkeeper with the event that gives most.
class PopupCashShop : public MrvPopup {
public:
    /// A `Callback<>` that brings back the popup that the player came from.
    enum class EParam { C_FROM_POPUP };
    static constexpr size_t ITEM_MAX_COUNT = 6;

    /// What is on offer now.
    static ServerStatics::Payment::Rows Offers();
    /// With the live events selected anew.
    void UpdateCells();
    /// After a purchase, which may have used an event up.
    void UpdateLeftPanel();
    /// Shows the event's days in place of the time that is left.
    void SetEventPeriod();
    void OpenWithdrawalRightWebView();

    void OnButtonEvent(Ref<Button> inButton) override;
    void Exit() override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PrevClose() override;

private:
    void InitData();
    void CreateCells(size_t inCount);
    void ReceiveEvent();

    /// Whether it is another one than before.
    bool ChooseEvent(std::span<const ServerStatics::Payment* const> inRows);
    void SetLeftPanel();
    void SetEventPanel();
    void SetDefaultPanel();
    void SetSpineCharacter(bool isEvent);
    void OnSpineAnimationComplete(const std::string& inAnimation);
    void SetEventRemainTime();
    Routine UpdateRemainTime(DateTime inEndTime);

    std::vector<Ref<CashShopNormalCell>> _cells;
    int _coinCount = 0;
    /// The condition of the event that is shown; 0 for none.
    int _currentEventId = 0;
    int _salePercent = 0;
    const ServerStatics::Events* _targetEvent = nullptr;
    int _spineCharacterAniCount = 0;
    RoutineHandle _countdown;

    Ref<SceneObject> OBJ_normal_tab, OBJ_EventPanel, OBJ_DefaultPanel, IMG_sale, IMG_bonus, TXT_eventPercent,
        _cell;
    Ref<Button> BTN_close, BTN_withdrawal_right;
    Ref<Label> TXT_eventTitle, TXT_eventRatio, TXT_eventSalePeriod, TXT_cash;
    Ref<Figure> _spineCharacter;
    Ref<Image> _ground;
};
