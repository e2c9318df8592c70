#include "puzzle/items/popups/PopupInGameFail.h"
#include "app/services/AnalyticsManager.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "events/EventController.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/GameConfig.h"
#include "payment/PopupCashShop.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/popups/GoalRow.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "server/client/api/Server.h"
#include "server/client/local/LocalDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/data/rows/Events.h"
#include "server/data/rows/Shop.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/PopupManager.h"

POPUP(PopupInGameFail, .local_path = "Prefabs/UI/Popup/InGame/PopupInGameFail");

using namespace GameEnums::EItemType;
using ProjectExtensions::Locale;
using ServerStatics::ItemPackage;

namespace {
/// The latest purchase, and its item. While it is open nobody knows whether it is paid, and the next one is
/// the same.
ServerCall MOVES;
int MOVES_ITEM = INGAME_PLUS_TURN;

/// Each continue of a run costs more than the one before, up to the last.
int ContinueItem()
{
    if (MOVES.IsOpen())
        return MOVES_ITEM;
    return std::min(INGAME_PLUS_TURN + InGameItemManager::It().GetItemUsedCount(INGAME_PLUS_TURN),
                    int(INGAME_PLUS_TURN_MAX));
}

const ItemPackage* ContinuePackage()
{
    return ItemPackage::GetItemPackageByItemId(ContinueItem(), ItemPackage::POPUP_KEEP_PLAYING,
                                               ItemPackage::NORMAL);
}

const ServerStatics::Events* CollectionEvent()
{
    return GameConfig::IsTester()
               ? nullptr
               : EventController::Current().FirstEvent(ServerStatics::EEventCondition::COLLECT_WAFFLES);
}
} // namespace

void PopupInGameFail::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("BTN_buy", BTN_buy)("BTN_confirm", BTN_confirm)("TXT_title", TXT_title)("TXT_content", TXT_content);
    f("TXT_price", TXT_price)("TXT_continue", TXT_continue)("TXT_confirm", TXT_confirm);
    f("TXT_add_moves", TXT_add_moves)("TXT_waffleCount", TXT_waffleCount)("TXT_toggleText", TXT_toggleText);
    f("TXT_collectedCount", TXT_collectedCount)("OBJ_event_balloon", OBJ_event_balloon);
    f("TXT_event", TXT_event)("OBJ_addMoves", OBJ_addMoves)("m_anim_character", m_anim_character);
    f("OBJ_EventCollect", OBJ_EventCollect)("RT_MissionBlocks", RT_MissionBlocks)("_toggleReOpen",
                                                                                  _toggleReOpen);
}

void PopupInGameFail::PrevOpen()
{
    const bool isKeepPlayable = GetParam<bool>(EParam::B_KEY_KEEP_PLAYABLE);
    const int waffles =
        CollectionEvent() ? InGameDataManager::It().GetCreatedSpecialBlockType(EBlockType::SPECIAL_CROSS) : 0;
    const bool isReminder = IsReminder() && waffles > 0;
    const bool isTimed = MissionManager::It().StageMode() == EStageMode::TIME;
    BTN_buy->sceneObject().SetActive(isKeepPlayable);
    BTN_confirm->sceneObject().SetActive(!isKeepPlayable);
    OBJ_event_balloon->SetActive(isKeepPlayable && waffles > 0 && !isReminder);
    OBJ_EventCollect->SetActive(isReminder);
    _toggleReOpen->sceneObject().SetActive(isReminder);

    TXT_title->SetText(Locale("POPUP_FAIL_TITLE"));
    TXT_content->SetText(Locale(!isKeepPlayable ? "POPUP_FAIL_NO_MORE_BLOCK_TO_MOVE"
                                : isReminder    ? "POPUP_INGAME_STAGE_FAIL_DESC_ON_EVENT_COLLECT"
                                : isTimed       ? "POPUP_FAIL_NO_MORE_TIME"
                                                : "POPUP_FAIL_NO_MORE_MOVE"));
    TXT_continue->SetText(Locale("BT_CONTINUE"));
    TXT_confirm->SetText(Locale("BT_CONFIRM"));
    TXT_add_moves->SetText(isTimed ? Locale("POPUP_FAIL_ADD_SECONDS", MissionManager::PLUS_TIME_PLAY_ON)
                                   : Locale("POPUP_FAIL_ADD_MOVES", MissionManager::PLUS_TURN_COUNT_PLAY_ON));
    TXT_event->SetText(Locale("COMMON_EVENT"));
    for (const auto& count : {TXT_waffleCount, TXT_collectedCount})
        count->SetText(std::to_string(waffles));
    TXT_toggleText->SetText(Locale("POPUP_INGAME_STAGE_FAIL_TOGGLE_TEXT"));
    const ItemPackage* package = ContinuePackage();
    TXT_price->SetText(Text::Format("{0:N0}", package ? package->cash : 0));

    if (!IsReminder())
        GoalRow::ShowProgress(*RT_MissionBlocks);
    if (isKeepPlayable)
        Publish(MessageDepth{"Cash", sortingLayerName(), sortingOrder() + 10, false});
    OBJ_addMoves->SetActive(false);
    m_anim_character->SetTimeScale(0);
    m_anim_character->SetAnimation("start1", false);
    m_anim_character->AddAnimation("idle1", true);
}

void PopupInGameFail::PostOpen()
{
    OBJ_addMoves->SetActive(GetParam<bool>(EParam::B_KEY_KEEP_PLAYABLE));
    m_anim_character->SetTimeScale(1);
}

void PopupInGameFail::PostClose()
{
    Publish(MessagePop{"Cash"});
}

// ---- Five more moves

void PopupInGameFail::OnBuyContinue()
{
    // Who tries out a stage pays nothing, and reports no axes of the player's own.
    if (GameConfig::IsTester())
        return PlayOn();
    InGameDataManager::It().ReportUsedAxItems({this, &PopupInGameFail::Buy});
}

void PopupInGameFail::Buy(bool areAxesReported)
{
    if (!areAxesReported)
        return OnBought(false);
    // Moves that were bought and never came are still due.
    if (MOVES.IsOpen())
        return MOVES.SendBehindSpinner({this, &PopupInGameFail::OnBought});
    const int item = ContinueItem();
    std::vector<ServerCall> calls;
    if (InGameItemManager::GetOwnedCount(item) == 0) {
        const ItemPackage* package = ContinuePackage();
        if (!package)
            return;
        if (ServerModel::Instance().user_attr->cash < package->cash) {
            AnalyticsManager::GoodsShop(AnalyticsManager::Path::FAIL);
            return void(PopupManager::Instance().Show<PopupCashShop>());
        }
        calls.push_back(Server::payment_package(package->id, "1", 1));
    }
    calls.push_back(
        Server::item_use(GetParam<int>(EParam::I_STAGE_ID), Json().Set(std::to_string(item), "1")));
    MOVES_ITEM = item;
    MOVES = Server::batch(calls);
    MOVES.SendBehindSpinner({this, &PopupInGameFail::OnBought});
}

void PopupInGameFail::OnBought(bool inIsSuccess)
{
    if (!inIsSuccess)
        return Services.ShowMessage(ServerModel::Instance().latestErrorMessage(), {});
    PlaySound("UI_Immediately_Complete", "sfx_ui");
    SetLocalData();
    InGameItemManager::It().UseItem(INGAME_PLUS_TURN);
    PlayOn();
}

void PopupInGameFail::PlayOn()
{
    _param = {{PARAM_KEY_CLICK_BUTTON, PARAM_KEY_CLICK_YES}};
    Close();
}

// ---- Or not

void PopupInGameFail::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == BTN_buy)
        OnBuyContinue();
    else
        Exit();
}

void PopupInGameFail::Exit()
{
    SetLocalData();
    _param = {{PARAM_KEY_CLICK_BUTTON,
               IsReminder() ? PARAM_KEY_CLICK_NO_ON_REDUCE_TO_CONTINUE : PARAM_KEY_CLICK_NO}};
    Close();
}

void PopupInGameFail::SetLocalData() const
{
    const auto* event = CollectionEvent();
    if (event && IsReminder() && _toggleReOpen->IsOn())
        LocalDataManager::Instance().SetUserData(LOCAL_DATA_KEY_CHECKED + ("_" + event->campaign), true,
                                                 true);
}
