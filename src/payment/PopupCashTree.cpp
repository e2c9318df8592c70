#include "payment/PopupCashTree.h"
#include "app/popups/SimplePopup.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "events/Countdown.h"
#include "events/PermanentEventExtension.h"
#include "events/rewards/PopupCommonReward.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/CashTreeStatus.h"
#include "payment/StoreCounter.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "ui/PopupManager.h"
#include "ui/UrlImage.h"

POPUP(PopupCashTree, .local_path = "Prefabs/UI/Popup/WorldMap/CashTree/PopupCashTree", .sync = false);

using ProjectExtensions::Locale;
using ServerStatics::Payment;

namespace {
/// The latest call that collects the tree's cash. While it is open, the player hasn't seen what fell off the
/// tree.
ServerCall HARVEST;

ServerModel& Model()
{
    return ServerModel::Instance();
}

/// nullptr when the server sells none.
const Payment* TreeRow()
{
    return Statics::Instance().payment.First(
        [](auto& inRow) { return inRow.standard_id == PopupCashTree::STANDARD_ID; });
}

std::string PriceText(float inPrice)
{
    return Text::Format(inPrice == std::trunc(inPrice) ? "{0:N0}" : "{0:N2}", inPrice);
}
} // namespace

void PopupCashTree::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("_btnExit", _btnExit)("_btnToPurchase", _btnToPurchase)("_beforePurchased", _beforePurchased);
    f("_purcahsed", _purcahsed)("_talkBubbleAnimator", _talkBubbleAnimator)("_character", _character);
    f("_txtPriceTagTitle", _txtPriceTagTitle)("_txtPriceTagRealPrice", _txtPriceTagRealPrice);
    f("_txtPriceTagDiscountedPrice", _txtPriceTagDiscountedPrice)("_textRealPriceSymbol",
                                                                  _textRealPriceSymbol);
    f("_textDiscountPriceSymbol", _textDiscountPriceSymbol)("_txtDaysLeftForGotCash", _txtDaysLeftForGotCash);
    f("_txtTimeLeftForGotCash", _txtTimeLeftForGotCash)("_txtPaymentDescripton", _txtPaymentDescripton);
}

void PopupCashTree::Methods(MethodList& m)
{
    MrvPopup::Methods(m);
    m("OnPurchase", &PopupCashTree::OnPurchase)("OpenWithdralalRight", &PopupCashTree::OpenWithdralalRight);
    m("Exit", &PopupCashTree::Exit);
}

bool PopupCashTree::needPayment()
{
    return !CashTreeStatus::IsRunning();
}

int PopupCashTree::cashTreeOfferDays()
{
    return ExtensionMethod::IntValue(Services.SystemValue("cash_tree_offer_days").value_or(""));
}

void PopupCashTree::PrevOpen()
{
    MrvPopup::PrevOpen();
    _character->Marked.Add(this, &PopupCashTree::AnimationState_Event);
    if (needPayment())
        return SetPaymentUI();
    SetTimeLeftUI();
    if (HARVEST.IsOpen() || !CashTreeStatus::WasCollectedToday())
        GetCash();
}

void PopupCashTree::ShowView(bool inIsOffer)
{
    _btnToPurchase->SetActive(inIsOffer);
    _beforePurchased->SetActive(inIsOffer);
    _talkBubbleAnimator->SetActive(!inIsOffer);
    _btnExit->SetActive(!inIsOffer);
}

// ---- The offer

void PopupCashTree::SetPaymentUI()
{
    ShowView(true);
    _purcahsed->SetActive(false);
    StopTimeLeft();
    if (const Payment* row = TreeRow())
        SetTag(*row, row->dc_price_percent);
    if (const auto* picture = Statics::Instance().web_image_url.First(
            [](auto& inRow) { return inRow.group == "cash_tree_popup_desc"; }))
        StoreCounter::ShowPicture(*_txtPaymentDescripton, picture->url);
}

void PopupCashTree::SetTag(const Payment& inPayment, int inDiscountPercent)
{
    _txtPriceTagTitle->SetText(Locale("CASH_TREE_PRICE_TAG_TITLE", CashTreeStatus::Worth(inDiscountPercent)));
    _txtPriceTagRealPrice->SetText(PriceText(inPayment.original_price));
    _txtPriceTagDiscountedPrice->SetText(PriceText(GetPrice(inPayment)));
    _textRealPriceSymbol->SetText(inPayment.price_symbol);
    _textDiscountPriceSymbol->SetText(inPayment.price_symbol);
}

float PopupCashTree::GetPrice(const Payment& inPayment)
{
    return float(inPayment.won);
}

float PopupCashTree::GetPriceNumbers(std::string inPrice)
{
    std::erase_if(inPrice, [](char inSign) { return inSign != '.' && (inSign < '0' || inSign > '9'); });
    return ExtensionMethod::FloatValue(inPrice);
}

std::string PopupCashTree::GetPriceCode(std::string_view inPrice)
{
    return std::string(inPrice.substr(0, inPrice.find_first_of("0123456789")));
}

void PopupCashTree::OpenWithdralalRight()
{
    StoreCounter::ShowWithdrawalRight(true);
}

void PopupCashTree::OnPurchase()
{
    const Payment* row = TreeRow();
    if (!row)
        return StoreCounter::TellFailure();
    StoreCounter::Buy(*row, {this, [this](bool inIsSuccess) {
                                 if (inIsSuccess)
                                     DoAterPurchased();
                             }});
}

void PopupCashTree::DoAterPurchased()
{
    // What was paid for has brought its tree already, whatever becomes of this question.
    Server::wpayment_cashtree_info().SendBehindSpinner({this, [this](bool) {
                                                            if (needPayment())
                                                                return StoreCounter::TellFailure();
                                                            Publish(CashTreeStatus::MessageChanged{});
                                                            ShakeTree();
                                                            SetTimeLeftUI();
                                                        }});
}

// ---- The player's own tree

void PopupCashTree::SetTimeLeftUI()
{
    ShowView(false);
    if (Model().cash_tree->day == 0)
        return;
    _purcahsed->SetActive(true);
    _txtDaysLeftForGotCash->SetText(std::to_string(cashTreeOfferDays() - Model().cash_tree->day));
    StopTimeLeft();
    _timeLeftObservable = StartRoutine(UpdateTimeLeft(Model().localServerTime().Midnight() + 24h));
}

Routine PopupCashTree::UpdateTimeLeft(DateTime inMidnight)
{
    for (;;) {
        const TimeSpan left = std::max(Countdown::Until(inMidnight), TimeSpan());
        _txtTimeLeftForGotCash->SetText(
            Locale("POPUP_CASHTREE_TIMES_LEFT", left % 24h / 1h, left % 1h / 1min, left % 1min / 1s));
        if (left == 0s)
            co_return GetCash();
        co_await Seconds{1};
    }
}

void PopupCashTree::GetCash()
{
    StopTimeLeft();
    Model().reward_list.clear();
    if (!HARVEST.IsOpen())
        HARVEST = Server::wpayment_receive_cashtree();
    HARVEST.SendBehindSpinner({this, [this](bool inIsSuccess) {
                                   if (!inIsSuccess)
                                       return SimplePopup::Alert(Model().latestErrorMessage(),
                                                                 {this, &PopupCashTree::Exit},
                                                                 {.titleText = "!"});
                                   Publish(CashTreeStatus::MessageChanged{});
                                   if (needPayment()) {
                                       Model().cash_tree = {};
                                       _purcahsed->SetActive(false);
                                   } else {
                                       SetTimeLeftUI();
                                   }
                                   ShakeTree();
                               }});
}

void PopupCashTree::ShakeTree()
{
    _character->SetAnimation("start1", false);
    _character->AddAnimation("idle1", true);
}

// The player sees what he has got when it falls off the tree.
void PopupCashTree::AnimationState_Event(const std::string& inEvent)
{
    std::vector<std::string> fallen;
    for (const auto& reward : Model().reward_list)
        if (reward.reason == "cash_tree")
            fallen.push_back(reward.item_ids);
    if (inEvent != "start" || fallen.empty())
        return;
    const auto closed = [this](const Hashtable&) {
        if (needPayment())
            PermanentEventExtension::FirstEnabledForUI(ServerStatics::PermanentEvent::CASH_TREE)
                ? SetPaymentUI()
                : Exit();
        else if (!CashTreeStatus::WasCollectedToday())
            GetCash(); // What fell was an earlier day's.
    };
    PopupManager::Instance().Show<PopupCommonReward>({}, {this, closed},
                                                     {{"item_ids", Text::Join(fallen, ",")}});
}
