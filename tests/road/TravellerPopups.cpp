/*
 * Answers the popup in front of the player by a tap or the back key, and books in the diary what
 * it brings or costs him. Answer picks a handler by the popup's type; a handler does one step, and
 * the next look at the screen goes on from there. Handlers leave notes for one another in fields:
 * a price or a promise is read off the screen before the tap, and booked when a later popup
 * confirms it. IsNew keeps a popup that is seen on several looks from being booked twice.
 */
#include "Hand.h"
#include "Traveller.h"
#include "app/popups/PopupSimple.h"
#include "app/scenes/AppManager.h"
#include "base/Lists.h"
#include "events/rewards/PopupSubtitleMissionAllClear.h"
#include "foundation/GameServices.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/popups/InGamePassiveItemDetail.h"
#include "server/client/model/ServerModel.h"
#include "social/HeartSimulator.h"
#include "ui/PopupManager.h"

// False when what matters lies behind it.
bool Traveller::Answer(MrvPopup& inPopup)
{
    constexpr struct {
        const char* popup;
        void (Traveller::*answer)(MrvPopup&);
    } THOUGHTS[] = {
        {"PopupPolicyAgree", &Traveller::OnAgreement},
        {"PopupPolicyAgree2", &Traveller::OnAgreement},
        {"PopupInGameStart", &Traveller::OnStartPopup},
        {"PopupInGameFail", &Traveller::OnOutOfMoves},
        {"PopupInGameExit", &Traveller::OnAskedToLeave},
        {"PopupNormalMissionList", &Traveller::OnMissionList},
        {"PopupCashShop", &Traveller::OnCashShop},
        {"PopupHeartShop", &Traveller::OnHeartShop},
        {"PopupPaymentSuccess", &Traveller::OnPaid},
        {"PopupHotTimeRoulette", &Traveller::OnRoulette},
        {"PopupSubtitleMissionAllClear", &Traveller::OnReward},
        {"PopupHeartBox", &Traveller::OnHeartBox},
        {"PopupHeartFull", &Traveller::OnHeartFull},
        {"PopupCommonReward", &Traveller::OnReward},
        {"PopupAllClear", &Traveller::OnAllClear},
    };
    // All others are left by the first of their buttons here, or by the back key.
    constexpr struct {
        const char *popup, *button;
    } HABITS[] = {
        {"PopupTalkBox", "BTN_talk"},         {"PopupEventDialogue", "BTN_talk"},
        {"PopupInGameImageTuto", "BTN_next"}, {"PopupDownloadAssetBundle", "BTN_yes"},
        {"PopupWebView", "BTN_right"},
    };
    const auto is = [&](const char* inName) { return ComponentType::Find(inName)->IsTypeOf(inPopup); };
    // The server may ask in front of all others.
    const auto dialog = PopupManager::Instance().GetPopup<PopupSimple>();
    const auto isItsOwn = [&](const auto& inButton) { return inButton->IsBelow(dialog->sceneObject()); };
    // The dialog goes first even when another popup was handed in, as long as one of its buttons
    // can be touched.
    if (dialog && (is("PopupSimple") || std::ranges::any_of(Hand::ButtonsInReach(), isItsOwn)))
        return OnDialog(*dialog), true;
    // While the game is loading, the popup counts as answered though nothing was touched, so its
    // handler gets its turn at a later look.
    for (const auto& [popup, answer] : THOUGHTS)
        if (is(popup))
            return Services.IsLoading() || ((this->*answer)(inPopup), true);
    bool isKnown = false;
    for (const auto& [popup, button] : HABITS) {
        if (is(popup) && Hand::Tap({button}))
            return true;
        isKnown |= is(popup);
    }
    // A habit whose button is out of reach is waited for; the back key is for popups in neither
    // table.
    if (!isKnown)
        Hand::PressBack();
    return true;
}

// A second tap would take it back.
void Traveller::OnAgreement(MrvPopup&)
{
    if (Hand::Tap({"_btnAgreeAll"}))
        FrameLoop::Steps(90);
}

void Traveller::OnStartPopup(MrvPopup& inPopup)
{
    // One lesson item is put on per look, and he starts when none is left off. What he takes along
    // is read right before that tap, so that these items are in it.
    for (const auto& item : inPopup.sceneObject().GetComponentsBelow<InGamePassiveItemDetail>())
        if (item->IsTutorialMode && !InGameItemManager::It().IsEquipped(item->ItemId()))
            return Hand::Tap(Hand::PixelOf(item->sceneObject()));
    _takenAlong = InGameItemManager::It().EquippedPassiveItems();
    Hand::Tap({"start"});
}

void Traveller::OnOutOfMoves(MrvPopup& inPopup)
{
    _price = Hand::Read(*inPopup.sceneObject().FindAnywhere("price"));
    // A price equal to his coins can be paid: 10 of 10 gives false, 11 of 10 gives true. He taps
    // either way; the flag then makes OnCashShop stay and OnMissionList leave.
    _lacksCash = _price > ServerModel::Instance().user_attr->cash;
    Hand::Tap({"BTN_buy", "BTN_confirm"});
}

void Traveller::OnAskedToLeave(MrvPopup&)
{
    Hand::Tap({HasHadEnough() ? "BTN_quit" : "BTN_continue"});
}

void Traveller::OnMissionList(MrvPopup& inPopup)
{
    const auto* mission = NextMission();
    const auto row = mission ? inPopup.sceneObject().FindAnywhere(mission->id) : nullptr;
    if (!mission || _lacksCash)
        return Hand::PressBack();
    for (const auto& button : Hand::ButtonsInReach()) {
        if (!row || !button->IsBelow(*row))
            continue;
        if (button->Name() == "BTN_clearNowBuyTime") {
            // Read before the tap, while the button is there. If the price is 30 and he has 20, he
            // still taps, and the flag turns him back at the next sight of this list.
            diary.haste[mission->id] = Hand::Read(*button);
            _lacksCash = diary.haste[mission->id] > ServerModel::Instance().user_attr->cash;
        }
        return Hand::Tap(Hand::PixelOf(*button));
    }
}

void Traveller::OnCashShop(MrvPopup&)
{
    if (!_lacksCash && !IsDue("bought", 4))
        return Hand::PressBack();
    const auto offers = Hand::ButtonsInReach("BTN_buy");
    if (offers.empty())
        return;
    // The last offer is taken, and its promise is kept for BookThePurchase, which runs when a
    // later popup tells of the payment.
    _promisedCash = Hand::Read(*offers.back()->Parent()->FindAnywhere("TXT_cash"));
    Hand::Tap(Hand::PixelOf(*offers.back()));
}

void Traveller::OnHeartShop(MrvPopup& inPopup)
{
    _price = Hand::Read(*inPopup.sceneObject().FindAnywhere("BTN_buy"));
    _lacksCash = _price > ServerModel::Instance().user_attr->cash;
    if (_lacksCash || HeartSimulator::Instance().HeartCount() > 0)
        Hand::PressBack();
    else
        Hand::Tap({"BTN_buy"});
}

void Traveller::OnPaid(MrvPopup& inPopup)
{
    constexpr int HEARTS_FOR_SALE = 5;
    // Asked once and kept, since a second question about the same popup would say no. At a price
    // of 60, 100 coins and no hearts become 40 coins and 5 hearts.
    const bool isNew = IsNew(inPopup);
    if (isNew && inPopup.HasParam("buy_heart")) {
        diary.cash -= _price;
        diary.hearts += HEARTS_FOR_SALE;
    } else if (isNew)
        BookThePurchase();
    Hand::Tap({"BTN_confirm"});
}

void Traveller::OnRoulette(MrvPopup&)
{
    if (IsDue("spun", 7))
        Hand::Tap({"BTN_spin"});
    else
        Hand::PressBack();
}

// A mission's gift is booked with its mission.
void Traveller::OnReward(MrvPopup& inPopup)
{
    const auto giver = PopupManager::Instance().secondPopup();
    if (IsNew(inPopup) && giver) {
        if (giver->Name() == "PopupHotTimeRoulette" && diary.Note("spun"))
            diary.Receive(
                inPopup.GetParam<std::string>(PopupSubtitleMissionAllClear::EParam::S_REWARD_ITEM_IDS));
        if (giver->Name() == "PopupHeartBox" && diary.Note("got a heart"))
            diary.Receive(inPopup.GetParam<std::string>("item_ids"));
    }
    if (!Hand::Tap({"BTN_confirm"}))
        Hand::TapTheMiddle();
}

void Traveller::OnHeartBox(MrvPopup&)
{
    // Letters that came while it opened are there the next time.
    if (!IsDue("got a heart", 5) || !Hand::Tap({"BTN_confirm"}))
        Hand::PressBack();
}

// The heart has come, and only its answer got lost.
void Traveller::OnHeartFull(MrvPopup&)
{
    if (!triesAgain && diary.Note("got a heart"))
        ++diary.hearts;
    Hand::PressBack();
}

void Traveller::OnDialog(MrvPopup& inPopup)
{
    const auto text = inPopup.GetParam<std::string>("text");
    if (!triesAgain && inPopup.GetParam<std::string>("yesButtonText") == "BT_RETRY")
        return void(Hand::Tap({"BTN_no"}));
    const Ref<MrvPopup> dialog = inPopup;
    // IsNew is asked after the tap has landed. Asked earlier, a dialog whose button was out of
    // reach would count as booked, and its payment would be left out.
    if (!Hand::Tap({"BTN_yes", "BTN_confirm"}) || !IsNew(dialog))
        return;
    // What he has paid for comes at the next start.
    if (text == "POPUP_PAYMENT_FAIL_DESC")
        AppManager::GoToTitle(false);
    if (text == "E_PAYMENT_VALIDATION")
        BookThePurchase();
}

bool Traveller::IsNew(Ref<MrvPopup> inPopup)
{
    // A popup that was booked, covered by another and seen again is still in the list, so it isn't
    // new. Entries go when their Ref has become null.
    std::erase(_booked, nullptr);
    const bool isNew = !Lists::Has(_booked, inPopup);
    _booked.push_back(inPopup);
    return isNew;
}

void Traveller::BookThePurchase()
{
    diary.cash += _promisedCash;
    diary.Note("bought");
    _lacksCash = false;
}

void Traveller::OnAllClear(MrvPopup&)
{
    // HasArrived looks for this very text, so both must change together.
    if (Hand::Tap({"_btnConfirm"}))
        diary.Note("all clear");
}
