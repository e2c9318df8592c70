/*
 * Fills the popup with a cell for the special offer, if there is one, and a cell for each chosen
 * promotion, then acts on taps. SetInfo is the way in: it rebuilds the cells from what Manager
 * holds, lays them out, and runs again when a timed offer's countdown ends. Each cell is given its
 * place in _cellList as its number, and OnCellSelected turns that number back into the offer or an
 * entry of _infoList. A tap may first send a request through Manager; the answer then leads to the
 * other game or to a link.
 */
#include "crosspromo/popup/PopupCrossPromotion.h"
#include "crosspromo/Manager.h"
#include "crosspromo/Util.h"
#include "engine/Device.h"
#include "engine/draw/Screen.h"

namespace CrossPromotion {
COMPONENT(PopupCrossPromotion);

namespace {
/// After the last cell.
constexpr float END_MARGIN = 10;
/// By `PopupCrossPromotion::TXT`.
constexpr const char* HELP_TEXTS[] = {"POPUP_HELP_LABEL",        "POPUP_HELP_TITLE",
                                      "POPUP_HELP_DESCRIPTION",  "POPUP_HELP_INFO_INSTALL",
                                      "POPUP_HELP_INFO_MISSION", "POPUP_HELP_INFO_PLAY"};

// A missing row reads as 0, so callers need no check of their own.
int Setting(std::string_view inKey)
{
    const Static::Systems* row = Manager::GetSystemValue(inKey);
    return row ? row->intValue() : 0;
}
} // namespace

void PopupCrossPromotion::Fields(FieldList& f)
{
    UIMono::Fields(f);
    f("m_ScrollRect", m_ScrollRect)("m_LayoutCell", m_LayoutCell)("m_LayoutCellEvent", m_LayoutCellEvent);
    f("wide_size", _wideSize)("upright_size", _uprightSize);
}

void PopupCrossPromotion::OnCreate()
{
    m_ScrollRect->Moved.Add(this, &PopupCrossPromotion::OnScrollEventForCover);
}

void PopupCrossPromotion::SetInfo()
{
    Show(Item(BTN::helpClose), false);
    for (size_t i = 0; i < std::size(HELP_TEXTS); ++i)
        Item(TXT(i)).SetText(Manager::GetUIText(HELP_TEXTS[i]));
    // A square screen counts as upright. The shape is read here only, so a turned screen changes
    // the layout at the next SetInfo.
    _isVerticalMode = Screen::Width() <= Screen::Height();
    Item(IMG::bg).sceneObject().rectTransform().SetSize(_isVerticalMode ? _uprightSize : _wideSize);
    CreateSlots();
    SetSlotPosition();
}

// ---- The cells

void PopupCrossPromotion::CreateSlots()
{
    // Reset comes first: it marks both patterns FREE, so the loop below destroys the copies alone.
    // The patterns must survive, because they are filled again and copied from afterwards.
    m_LayoutCell->Reset();
    m_LayoutCellEvent->Reset();
    for (const auto& cell : std::exchange(_cellList, {}))
        if (cell->index != cell->FREE) {
            cell->Dispose();
            cell->sceneObject().Destroy();
        }
    const Static::SpecialOffer* offer = Manager::GetValidSpecialOffer();
    _spOffer = offer ? std::optional(*offer) : std::nullopt;
    ChoosePromotions();
    // The patterns are switched on before they are filled, because an inactive object starts no
    // routine and the offer's countdown would not run.
    Show(*m_LayoutCellEvent, _spOffer.has_value());
    Show(*m_LayoutCell, !_infoList.empty());
    if (_spOffer)
        AddOfferCell();
    for (const Static::Xpromo& promo : _infoList)
        AddCell(promo);
}

// Both limits are tested after a step, so even a limit of 0 lets one through.
void PopupCrossPromotion::ChoosePromotions()
{
    const auto all = Manager::GetValidCrossPromotionInfoList(_spOffer ? _spOffer->related_xpromo_id : 0);
    // With settings of 2 and 3, up to 2 recommended promotions come first and the list then fills
    // up to 5. If just 1 recommended app has a promotion, the second loop can add 4. A recommended
    // app without a promotion uses up no place.
    const int64_t byWeight = Setting("promo_count_by_weight"),
                  inAll = byWeight + Setting("promo_count_by_order");
    std::vector<int> recommended;
    _infoList.clear();
    for (const int app : Manager::GetRecommendXPromoApps()) {
        const auto first = std::ranges::find_if(
            all, [=](auto& inPromo) { return inPromo.id != 0 && inPromo.dest_app_id == app; });
        if (first != all.end()) {
            _infoList.push_back(*first);
            recommended.push_back(app);
        }
        if (std::ssize(_infoList) >= byWeight)
            break;
    }
    for (const Static::Xpromo& promo : all) {
        // Compares apps, not promotions: once an app was taken above, its other rows are left out
        // too.
        if (std::ranges::count(recommended, promo.dest_app_id) == 0)
            _infoList.push_back(promo);
        if (std::ssize(_infoList) >= inAll)
            break;
    }
}

// Must run before any AddCell, since the offer takes number 0 and OnCellSelected relies on that.
// Without a user record the offer shows as not running.
void PopupCrossPromotion::AddOfferCell()
{
    const auto* record = Manager::GetUserPromo(_spOffer->related_xpromo_id);
    auto reward = _spOffer->RewardAmount();
    if (reward)
        reward = "+" + Util::ParseLargeIntValue(*reward);
    m_LayoutCellEvent->SetInfo(0, _spOffer->banner_url, _spOffer->reward_icon, _spOffer->banner_text, reward,
                               _spOffer->badge_label, record && record->IsRunning(), _spOffer->dest_app_id);
    m_LayoutCellEvent->OnSelected = {this, &PopupCrossPromotion::OnCellSelected};
    _cellList.push_back(m_LayoutCellEvent);
    // At the end of the countdown SetInfo asks for the valid offer anew and rebuilds all cells,
    // with or without an offer.
    if (_spOffer->timer == 1)
        m_LayoutCellEvent->SetEventData({this, &PopupCrossPromotion::SetInfo}, GetNow,
                                        DateTime::Parse(_spOffer->ended).value());
}

void PopupCrossPromotion::AddCell(const Static::Xpromo& inPromo)
{
    using Status = CellCrossPromotionInfo::Status;
    const auto* record = Manager::GetUserPromo(inPromo.id);
    // A promotion that is no longer available is shown like a completed one, with the app's
    // default text in place of the banner text.
    const bool isDone = (record && record->IsCompleted()) || !inPromo.IsAvailable(GetNow());
    const std::string text = isDone ? Manager::GetUIText(Text::Format("APP_{0}_DEFAULT", inPromo.dest_app_id))
                                    : inPromo.banner_text;
    Ref<CellCrossPromotionInfo> cell = m_LayoutCell;
    // The first promotion fills the pattern itself, which is still FREE after the reset; later
    // ones get a copy placed in the container.
    if (cell->index != cell->FREE)
        cell = cell->sceneObject()
                   .Copy(&Item(RT::container).sceneObject())
                   .GetComponent<CellCrossPromotionInfo>();
    // Backslash and n as two characters become a real line break, then a double break becomes a
    // single one. The number is the list's size before the cell joins it: behind an offer the
    // first promotion gets 1, otherwise 0.
    cell->SetInfo(int(_cellList.size()), inPromo.banner_url, inPromo.reward_icon,
                  Text::Replace(Text::Replace(text, "\\n", "\n"), "\n\n", "\n"),
                  "+" + Util::ParseLargeIntValue(inPromo.reward_value), inPromo.banner_btn,
                  isDone                          ? Status::Done
                  : record && record->IsRunning() ? Status::Doing
                                                  : Status::None,
                  inPromo.dest_app_id);
    cell->OnSelected = {this, &PopupCrossPromotion::OnCellSelected};
    _cellList.push_back(cell);
}

void PopupCrossPromotion::SetSlotPosition()
{
    // With no cells the container, the scroll directions and the covers stay as they were.
    if (_cellList.empty())
        return;
    // A row hangs on the middle of its left edge, a column on that of its top.
    const Vec2 hook = _isVerticalMode ? Vec2{0.5f, 1} : Vec2{0, 0.5f};
    const auto hang = [=](RectTransform& outRect, Vec2 inAt) {
        outRect.SetAnchors(hook, hook);
        outRect.SetPivot(hook);
        outRect.SetAnchoredPosition(inAt);
    };
    // Each cell starts where the one before ends. Three cells 185 wide stand at 0, 185 and 370,
    // and the container becomes 565 wide, 10 of it margin. In a column the places are negative,
    // since y grows upwards.
    float length = 0;
    for (const auto& cell : _cellList) {
        RectTransform& rect = cell->m_Transform();
        hang(rect, _isVerticalMode ? Vec2{0, -length} : Vec2{length, 0});
        length += _isVerticalMode ? rect.Size().y : rect.Size().x;
    }
    RectTransform& container = Item(RT::container);
    hang(container, {});
    container.SetSize(_isVerticalMode ? Vec2{container.Size().x, length + END_MARGIN}
                                      : Vec2{length + END_MARGIN, container.Size().y});
    m_ScrollRect->SetVertical(_isVerticalMode);
    m_ScrollRect->SetHorizontal(!_isVerticalMode);
    // The covers are set by hand for the start of the list, x 0 or y 1, without waiting for a
    // first scroll event.
    OnScrollEventForCover({0, 1});
}

// A cover shows on a side where the list goes on. In a column y runs from 1 at the top to 0 at the
// bottom, so 0.5 shows both; the small tolerance hides a cover just short of the end.
void PopupCrossPromotion::OnScrollEventForCover(Vec2 inScrollProgress)
{
    Show(Item(IMG::Cover_T), _isVerticalMode && inScrollProgress.y < 0.9999f);
    Show(Item(IMG::Cover_B), _isVerticalMode && inScrollProgress.y > 0.0001f);
    Show(Item(IMG::Cover_L), !_isVerticalMode && inScrollProgress.x > 0);
    Show(Item(IMG::Cover_R), !_isVerticalMode && inScrollProgress.x < 1);
}

// ---- Taps

void PopupCrossPromotion::OnButtonEvent(int inButtonId)
{
    const Button& help = Item(BTN::helpClose);
    // The help button opens and closes the help; any other button except close hides it.
    if (BTN(inButtonId) == BTN::close)
        Close();
    else
        Show(help, BTN(inButtonId) == BTN::help && !help.sceneObject().IsActiveSelf());
}

void PopupCrossPromotion::OnCellSelected(int inIndex)
{
    if (_spOffer && inIndex == 0)
        return OnOfferSelected();
    // The offer, if present, takes one place: with it, cell 2 is _infoList[1], without it
    // _infoList[2].
    const Static::Xpromo& promo = _infoList.at(size_t(inIndex - _spOffer.has_value()));
    const auto* record = Manager::GetUserPromo(promo.id);
    if ((record && (record->IsRunning() || record->IsCompleted())) || !promo.IsAvailable(GetNow()))
        return LeaveFor(promo.dest_app_id);
    // The app's number is copied into the callback, because a rebuild may replace _infoList before
    // the answer comes. The player is taken to the app whether or not the request succeeded.
    Manager::RequestUserPromo({this, [this, app = promo.dest_app_id](bool) { LeaveFor(app); }},
                              std::to_string(promo.id), RequestType::Normal,
                              Server::Path::TreasurePopup_Normal);
}

void PopupCrossPromotion::OnOfferSelected()
{
    const Callback<bool> done(this, &PopupCrossPromotion::OnSpecialOfferRequestDone);
    const int id = _spOffer->related_xpromo_id;
    // An offer without a user record requests one, and a record running as Normal has its type
    // updated. Otherwise there is nothing to send and the last step runs at once. The second test
    // can use the record because the first has caught a missing one.
    const auto* record = Manager::GetUserPromo(id);
    if (id > 0 && !record)
        Manager::RequestUserPromo(done, std::to_string(id), RequestType::SpOffer,
                                  Server::Path::TreasurePopup_SpecialOffer);
    else if (id > 0 && record->IsRunning() && RequestType(record->type) == RequestType::Normal)
        Manager::UpdateUserPromoTypes(done, {record->id});
    else
        done(false);
}

void PopupCrossPromotion::OnSpecialOfferRequestDone(bool)
{
    // The offer is tested again, since a rebuild may have removed it while the request was under
    // way. A link leaves the popup open; without one it closes and the app is opened.
    if (_spOffer && Util::IsNullOrEmpty(_spOffer->link_url))
        LeaveFor(_spOffer->dest_app_id);
    else if (_spOffer)
        GoToURL(_spOffer->link_url);
}

void PopupCrossPromotion::GoToURL(const std::string& inUrl)
{
    // Also lets "https" through; other texts, the empty one included, do nothing.
    if (inUrl.starts_with("http"))
        Device::OpenAddress(inUrl);
}

// Static, so that SetEventData can take it as a plain function pointer.
DateTime PopupCrossPromotion::GetNow()
{
    return TimeManager::GetUtcNow();
}

void PopupCrossPromotion::LeaveFor(int inAppId)
{
    Close();
    Manager::GoToApp(inAppId);
}

void PopupCrossPromotion::Close()
{
    Dispose();
    OnClose();
}

void PopupCrossPromotion::Dispose()
{
    // The cells stay in the list, so that the next CreateSlots can still find and destroy the
    // copies.
    for (const auto& cell : _cellList)
        cell->Dispose();
}
} // namespace CrossPromotion
