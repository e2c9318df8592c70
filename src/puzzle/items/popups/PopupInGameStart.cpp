#include "puzzle/items/popups/PopupInGameStart.h"
#include "app/controllers/AppControllers.h"
#include "app/popups/SimplePopup.h"
#include "app/services/AnalyticsManager.h"
#include "engine/Template.h"
#include "engine/interface/CanvasPart.h"
#include "events/EventController.h"
#include "events/popups/PopupEventCollect.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/ResourceName.h"
#include "payment/PopupPassiveItemShop.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/StageFee.h"
#include "puzzle/items/popups/InGamePassiveItemHandler.h"
#include "puzzle/items/popups/StageEntryPanel.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/InGameStarter.h"
#include "server/client/model/ServerModel.h"
#include "server/data/rows/Events.h"
#include "social/HeartSimulator.h"
#include "social/InfinityHeartChecker.h"
#include "social/PopupHeartShop.h"
#include "story/talk/PopupTalkBox.h"
#include "ui/GaugeBar.h"
#include "ui/PopupManager.h"
#include "ui/sound/SoundManager.h"

POPUP(PopupInGameStart, .local_path = "Prefabs/UI/Popup/InGame/PopupInGameStart", .sync = false);

void PopupInGameStart::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("panel", _panel)("OBJ_event_bubble", OBJ_event_bubble)("event_gauge", _eventGauge);
}

void PopupInGameStart::PrevOpen()
{
    MrvPopup::PrevOpen();
    InGameResourceManager::It().LoadResources();
    InGameStarter::Load(StageId());
    _panel->Show(ResourceName::GetReverseStageID(StageId()), "POPUP_TEXT_START",
                 {this, &PopupInGameStart::OpenItemShop});
    OBJ_event_bubble->SetActive(false);
    CheckItemTutorial();
}

void PopupInGameStart::PostOpen()
{
    MrvPopup::PostOpen();
    _panel->PlayEntrance({this, [this] {
                              SetMyWaffleCount();
                              if (!_ingameItemTutorial)
                                  return;
                              _ingameItemTutorial->RunTutorial(_tutoItemId);
                              Messages<InGameItemTutorial::InGameItemTutoMsg>().Add(
                                  this, &PopupInGameStart::OnItemTouched);
                          }});
}

static const ServerStatics::Events* CollectionEvent()
{
    return EventController::Current().FirstEvent(ServerStatics::EEventCondition::COLLECT_WAFFLES);
}

void PopupInGameStart::OnClickGotoEventWaffle()
{
    if (const auto* event = CollectionEvent()) {
        const DateTime end = DateTime::Parse(event->ui_out).value_or(DateTime());
        PopupManager::Instance().Reserve<PopupEventCollect>({}, {}, {{"endtime", end.ToText()}});
        return Exit();
    }
    SimplePopup::Alert("POPUP_COMMON_EVENT_DONE");
    OBJ_event_bubble->SetActive(false);
}

void PopupInGameStart::SetMyWaffleCount()
{
    const auto* event = CollectionEvent();
    OBJ_event_bubble->SetActive(event);
    if (!event)
        return;
    const auto* progress = event->GetProgress();
    const int count = progress ? progress->GetDataAsInt() : 0, goal = event->GetConditionValueAsInt();
    _eventGauge->SetGauge(goal < 1 ? 0 : std::min(1.f, float(count) / float(goal)), false,
                          Text::Format("{0}/{1}", count, goal));
}

void PopupInGameStart::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == _panel->StartButton())
        StartGame();
    else if (&inButton->sceneObject() == &*OBJ_event_bubble)
        OnClickGotoEventWaffle();
    else
        Exit();
}

void PopupInGameStart::OnAndroidBackbutton()
{
    if (_canvasGroup->IsInteractable())
        MrvPopup::OnAndroidBackbutton();
}

// ---- A new item

/// The item that the player's stage brings, until it has been played with it.
static int NewItem()
{
    using namespace GameEnums::EItemType;
    for (int item : {INGAME_CRABOO, INGAME_SKUNK, INGAME_RED_CLEANER})
        if (InGameItemManager::GetItemUnlockStage(item) == ServerModel::Instance().currentStage() &&
            !InGameItemManager::IsKnown(item))
            return item;
    return InGameItemManager::NO_ITEM;
}

void PopupInGameStart::CheckItemTutorial()
{
    const int item = NewItem();
    if (item == InGameItemManager::NO_ITEM || InGameItemManager::GetOwnedCount(item) == 0)
        return;
    _tutoItemId = item;
    _panel->ItemHandler()->SetTouchable(false);
    _btnTouchable = false;
    _ingameItemTutorial = Template::Instantiate("Prefabs/UI/Popup/InGame/InGameItemTutorial", _bg)
                              ->GetComponent<InGameItemTutorial>();
    _ingameItemTutorial->Init(*_bg, _panel->ItemHandler());
}

void PopupInGameStart::OnItemTouched(const InGameItemTutorial::InGameItemTutoMsg&)
{
    Button& start = *_panel->StartButton();
    _panel->ItemHandler()->SetTouchable(false);
    InGameItemTutorial::ChangeButtonSortingOrder(start);
    _ingameItemTutorial->ShowArrowBeside(start.transform().Position(), {104, -44});
    _btnTouchable = true;
}

// ---- Into the stage

namespace {
constexpr const char* STAGE_OF_THE_CLEANER = "STAGE_3";

void TalkAndStart(const std::string& inStageId)
{
    const auto talk = Callback<PopupTalkBox&>::Free([](PopupTalkBox& ioBox) {
        PopupTalkBox::CharacterInfos cast;
        cast["CHAR_TUNDO"] = {"CHAR_TUNDO", "talk1", 0, true};
        ioBox.PlayScript(cast, {}, "CHAR_TUNDO", "", "GAME_START_VACUUM_CLEANER_TALK", "Char_Tundo_Bo@sfx_ui",
                         0, 1);
        ioBox.OnEndDialogue.Add(&ioBox, &PopupTalkBox::Exit);
    });
    const auto start =
        Callback<const Hashtable&>::Free([=](const Hashtable&) { InGameStarter::Start(inStageId); });
    // When the talk can't open, the stage starts all the same: the heart is paid.
    if (!PopupManager::Instance().Show<PopupTalkBox>({}, start,
                                                     {{PopupTalkBox::EParam::C_OPENED_CALLBACK, talk}}))
        start(Hashtable());
}
} // namespace

void PopupInGameStart::StartGame()
{
    if (!_btnTouchable)
        return;
    if (!InGameStarter::Load(StageId()))
        return SimplePopup::Alert("E_STAGE_UNPLAYABLE");
    if (GameConfig::GAME_MAIN_TESTER) {
        _canvasGroup->SetInteractable(false);
        return InGameFlowManager::RestartGameSceneForEditor();
    }
    // A player whom an item's lesson has just told to start isn't sent to the shop.
    const bool isFree = InfinityHeartChecker::IsPlaying() || StageFee::IsOpen() || _tutoItemId > 0;
    if (!isFree && HeartSimulator::Instance().HeartCount() < 1)
        return OpenHeartShop();
    // What is taken along can't be changed any more.
    _canvasGroup->SetInteractable(false);
    StageFee::Due(ResourceName::GetReverseStageID(StageId()), false)
        .SendBehindSpinner({this, &PopupInGameStart::OnAnswered});
}

void PopupInGameStart::OnAnswered(bool inIsAccepted)
{
    if (!inIsAccepted)
        return _canvasGroup->SetInteractable(true);
    StageFee::TakeItems();
    // What an earlier try has paid for decides whether it comes along.
    if (const int item = NewItem(); InGameItemManager::It().IsEquipped(item)) {
        InGameItemManager::SetKnown(item);
        IngameTutoManager::It().SetItemTutorialMode();
    }
    StartRoutine(Co_StartGame());
}

Routine PopupInGameStart::Co_StartGame()
{
    co_await AppControllers::Instance().Co_LeftLobby();
    co_await AppControllers::Instance().Co_StartGame();
    // The scene changes when the popup has gone.
    _callback =
        Callback<const Hashtable&>::Free([before = _callback, stage = StageId()](const Hashtable& inParam) {
            before(inParam);
            if (stage == STAGE_OF_THE_CLEANER)
                TalkAndStart(stage);
            else
                InGameStarter::Start(stage);
        });
    Exit();
}

// ---- To the shops, and back here

void PopupInGameStart::OpenHeartShop()
{
    SoundManager::Instance().StopClip("UI_Heart_Short", "sfx_ui");
    AnalyticsManager::HeartShop(AnalyticsManager::Path::START);
    const Callback<> back = Callback<>::Free(
        [param = _param] { PopupManager::Instance().Reserve<PopupInGameStart>({}, {}, param); });
    PopupManager::Instance().Reserve<PopupHeartShop>({}, {}, {{PopupHeartShop::EParam::C_FROM_POPUP, back}});
    Exit();
}

void PopupInGameStart::OpenItemShop(int inItemId)
{
    PopupPassiveItemShop::ReserveBefore<PopupInGameStart>(inItemId, _callback, _param);
    Exit();
}
