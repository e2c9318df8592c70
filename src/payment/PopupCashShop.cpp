#include "payment/PopupCashShop.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "events/Countdown.h"
#include "events/EventController.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/CashShopNormalCell.h"
#include "payment/StoreCounter.h"
#include "server/client/model/ServerModel.h"
#include "ui/PopupAttribute.h"

POPUP(PopupCashShop, .local_path = "Prefabs/UI/Popup/WorldMap/Shop/PopupCashShop", .sync = false);

using ProjectExtensions::Locale;
using ServerStatics::EEventCondition, ServerStatics::Payment;

namespace {
/// "2 d 5 h left", "5 h 30 min left"; the last minute counts as a whole one.
std::string TimeLeftText(TimeSpan inLeft)
{
    const int64_t days = inLeft / 24h, hours = inLeft % 24h / 1h, minutes = inLeft % 1h / 1min;
    const std::string hoursText = hours > 0 ? Locale("TIME_HOURS", hours) + " " : "";
    return (days > 0 ? Text::Format("{0}{1} {2}", days, Locale("TIME_DAY"), hoursText)
                     : hoursText + Locale("TIME_MINUTES", std::max<int64_t>(minutes, 1)) + " ") +
           Locale("LEFT_TIME_POSTFIX");
}

DateTime DateOf(const std::string& inText)
{
    return DateTime::Parse(inText).value_or(DateTime());
}
} // namespace

void PopupCashShop::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("OBJ_normal_tab", OBJ_normal_tab)("OBJ_EventPanel", OBJ_EventPanel)("OBJ_DefaultPanel",
                                                                          OBJ_DefaultPanel);
    f("IMG_sale", IMG_sale)("IMG_bonus", IMG_bonus)("TXT_eventPercent", TXT_eventPercent)("cell", _cell);
    f("BTN_close", BTN_close)("BTN_withdrawal_right", BTN_withdrawal_right)("TXT_eventTitle", TXT_eventTitle);
    f("TXT_eventRatio", TXT_eventRatio)("TXT_eventSalePeriod", TXT_eventSalePeriod)("TXT_cash", TXT_cash);
    f("_spineCharacter", _spineCharacter)("ground", _ground);
}

void PopupCashShop::PrevOpen()
{
    MrvPopup::PrevOpen();
    InitData();
    ServerModel::Instance().AddEventListener({this, [this](auto) { ReceiveEvent(); }},
                                             ServerModel::EEventListenerKey::user_attr);
}

// What a popup stands on stays a moment longer, but this goes with the panel.
void PopupCashShop::PrevClose()
{
    Tween::Fade(*_ground, 0, 0.16f);
}

void PopupCashShop::InitData()
{
    _coinCount = ServerModel::Instance().user_attr->cash;
    TXT_cash->SetText(Text::Format("{0:N0}", _coinCount));
    OBJ_normal_tab->SetActive(true);
    UpdateCells();
}

void PopupCashShop::ReceiveEvent()
{
    const int cash = ServerModel::Instance().user_attr->cash;
    if (std::exchange(_coinCount, cash) != cash)
        PlaySound("UI_Immediately_Complete", "sfx_ui");
    TXT_cash->SetText(Text::Format("{0:N0}", cash));
}

void PopupCashShop::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == BTN_close)
        Exit();
    else if (inButton == BTN_withdrawal_right)
        OpenWithdrawalRightWebView();
}

void PopupCashShop::OpenWithdrawalRightWebView()
{
    StoreCounter::ShowWithdrawalRight(false);
}

void PopupCashShop::Exit()
{
    GetParam<Callback<>>(EParam::C_FROM_POPUP)();
    MrvPopup::Exit();
}

// ---- The offers

Payment::Rows PopupCashShop::Offers()
{
    return Payment::GetAvailablePayment(Payment::cash, false);
}

void PopupCashShop::UpdateCells()
{
    EventController::Current().UpdateManualy();
    Payment::Rows rows = Offers();
    rows.resize(std::min(rows.size(), ITEM_MAX_COUNT));
    CreateCells(rows.size());
    for (size_t i = 0; i < _cells.size(); ++i) {
        _cells[i]->sceneObject().SetActive(i < rows.size());
        if (i < rows.size())
            _cells[i]->SetInfo(*this, *rows[i]);
    }
    ChooseEvent(rows);
    SetLeftPanel();
}

void PopupCashShop::CreateCells(size_t inCount)
{
    for (size_t i = _cells.size(); i < inCount; ++i) {
        SceneObject& cell = _cell->Copy(OBJ_normal_tab);
        cell.SetName(Text::Format("cell_{0}", i + 1));
        cell.rectTransform().SetAnchoredPosition({float(i % 3) * 245 - 110, 123 - float(i / 3) * 253});
        _cells.push_back(cell.GetComponent<CashShopNormalCell>());
    }
}

// ---- The panel beside them

bool PopupCashShop::ChooseEvent(std::span<const Payment* const> inRows)
{
    int event = 0, best = 0;
    for (const Payment* row : inRows)
        if (row->event_id > 0 && row->bonus_percent > best) {
            event = row->event_id;
            _salePercent = best = row->bonus_percent;
        }
    return std::exchange(_currentEventId, event) != event;
}

void PopupCashShop::UpdateLeftPanel()
{
    if (ChooseEvent(Offers()))
        SetLeftPanel();
}

void PopupCashShop::SetLeftPanel()
{
    _targetEvent = EventController::Current().FirstEvent(EEventCondition(_currentEventId));
    _targetEvent ? SetEventPanel() : SetDefaultPanel();
}

void PopupCashShop::SetEventPanel()
{
    OBJ_EventPanel->SetActive(true);
    OBJ_DefaultPanel->SetActive(false);
    TXT_eventTitle->SetText(Locale(_targetEvent->title));
    const bool isDouble = _currentEventId == int(EEventCondition::INAPPITEM_ONE_PLUS_ONE);
    TXT_eventRatio->SetText(isDouble ? "1+1" : std::to_string(_salePercent));
    IMG_bonus->SetActive(isDouble);
    IMG_sale->SetActive(!isDouble);
    TXT_eventPercent->SetActive(!isDouble);
    SetEventRemainTime();
    SetSpineCharacter(true);
}

void PopupCashShop::SetDefaultPanel()
{
    OBJ_EventPanel->SetActive(false);
    OBJ_DefaultPanel->SetActive(true);
    SetSpineCharacter(false);
}

void PopupCashShop::SetSpineCharacter(bool isEvent)
{
    if (!_spineCharacter)
        return;
    SceneObject& character = _spineCharacter->sceneObject();
    character.SetParent(isEvent ? OBJ_EventPanel : OBJ_DefaultPanel, EKeep::LOCAL);
    character.transform().SetLocalPosition(isEvent ? Vec3{-25, -500, 0} : Vec3{0, -390, 0});
    if (isEvent) {
        ++_spineCharacterAniCount;
        _spineCharacter->Completed.Add(this, &PopupCashShop::OnSpineAnimationComplete);
    } else
        character.SetSiblingIndex(1);
    _spineCharacter->SetAnimation(isEvent ? "idle2" : "idle1", !isEvent);
}

// Twice "idle2", then "idle3".
void PopupCashShop::OnSpineAnimationComplete(const std::string& inAnimation)
{
    if (inAnimation == "idle1")
        return;
    const bool isThird = inAnimation == "idle2" && _spineCharacterAniCount > 1;
    _spineCharacterAniCount = isThird ? 0 : _spineCharacterAniCount + 1;
    _spineCharacter->SetAnimation(isThird ? "idle3" : "idle2", false);
}

void PopupCashShop::SetEventRemainTime()
{
    _countdown.Stop();
    _countdown = StartRoutine(UpdateRemainTime(DateOf(_targetEvent->ui_out)));
}

Routine PopupCashShop::UpdateRemainTime(DateTime inEndTime)
{
    for (TimeSpan left; (left = Countdown::Until(inEndTime)) > 0s;) {
        TXT_eventSalePeriod->SetText(TimeLeftText(left));
        co_await Seconds{1};
    }
    // At its last instant the event still runs, and would start this countdown again from within.
    co_await NextFrame{};
    UpdateCells();
}

void PopupCashShop::SetEventPeriod()
{
    if (!_targetEvent)
        return;
    const DateTime start = DateOf(_targetEvent->start), end = DateOf(_targetEvent->ui_out);
    const bool isOneYear = start.Year() == end.Year();
    std::string text = Text::Format("{0}-{1}", start.ToText(isOneYear ? "yyyy.MM.dd" : "MM.dd"),
                                    end.ToText(isOneYear ? "MM.dd" : "yyyy.MM.dd"));
    if (isOneYear && end.ToText("HH:mm:ss") != "23:59:59")
        text += Text::Format(".{0}{1}", end.Hour() + 1, Locale("TIME_HOUR"));
    TXT_eventSalePeriod->SetText(text);
}
