#pragma once
#include "base/DateTime.h"
#include "ui/MrvPopup.h"

class Figure;
class Label;
class UrlImage;
namespace ServerStatics {
struct Payment;
}

/// Sells the cash tree, which bears cash once a day for some weeks. To who has one it gives the day's cash,
/// and shows when there is more.
class PopupCashTree : public MrvPopup {
public:
    static constexpr int STANDARD_ID = 7;

    static bool needPayment();
    static int cashTreeOfferDays();
    static float GetPrice(const ServerStatics::Payment& inPayment);
    /// Of a price as a store writes it, "$4.99": 4.99, and "$".
    static float GetPriceNumbers(std::string inPrice);
    static std::string GetPriceCode(std::string_view inPrice);

    void OnPurchase();
    void OpenWithdralalRight();
    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void PrevOpen() override;

private:
    void ShowView(bool inIsOffer);
    void SetPaymentUI();
    void SetTag(const ServerStatics::Payment& inPayment, int inDiscountPercent);
    void DoAterPurchased();

    void SetTimeLeftUI();
    Routine UpdateTimeLeft(DateTime inMidnight);
    void StopTimeLeft() { _timeLeftObservable.Stop(); }
    void GetCash();
    void ShakeTree();
    void AnimationState_Event(const std::string& inEvent);

    RoutineHandle _timeLeftObservable;

    Ref<SceneObject> _btnExit, _btnToPurchase, _beforePurchased, _purcahsed, _talkBubbleAnimator;
    Ref<Label> _txtPriceTagTitle, _txtPriceTagRealPrice, _txtPriceTagDiscountedPrice;
    Ref<Label> _textRealPriceSymbol, _textDiscountPriceSymbol, _txtDaysLeftForGotCash, _txtTimeLeftForGotCash;
    Ref<UrlImage> _txtPaymentDescripton;
    Ref<Figure> _character;
};
