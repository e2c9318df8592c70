#include "Traveller.h"
#include "Hand.h"
#include "app/scenes/LoadingManager.h"
#include "foundation/GameServices.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/Pupil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/LastbloopController.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/InGameFlowManager.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "story/missions/MissionEventManager.h"
#include "story/missions/MissionScriptEventManager.h"
#include "tools/test/OrdinaryPlayer.h"
#include "worldmap/banners/UIBanner.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/skins/SkinChangeTableView.h"
#include "worldmap/town/WorldMapManager.h"
#include <set>

using namespace GameEnums::EItemType;

void Traveller::TravelUntil(const std::function<bool()>& inIsThere)
{
    // A quarter of an hour of the game's time, for one stage or mission.
    constexpr int PATIENCE = 5400;
    std::set<std::string> lastSights;
    for (int steps = 0; !inIsThere(); ++steps) {
        const size_t before = diary.stage + diary.deeds.size();
        Step();
        if (diary.stage + diary.deeds.size() != before)
            steps = 0;
        if (steps > PATIENCE)
            lastSights.insert(WhatHeSees());
        if (steps > PATIENCE + 100)
            throw std::runtime_error("He gets nowhere.\n" +
                                     Text::Join(std::vector(lastSights.begin(), lastSights.end()), "\n"));
    }
}

std::string Traveller::WhatHeSees()
{
    const auto popup = PopupManager::Instance().topPopup();
    std::string text = Text::Format("Stage {0}, scene {1}{2}, popup {3}, buttons",
                                    ServerModel::Instance().currentStage(), Scenes::ActiveName(),
                                    Services.IsLoading() ? " (loading)" : "", popup ? popup->Name() : "none");
    for (const auto& button : Hand::ButtonsInReach())
        text += " " + button->Name();
    return text;
}

void Traveller::Step()
{
    FrameLoop::Steps(10);
    const int calm = std::exchange(_calmSteps, 0);
    const std::string& scene = Scenes::ActiveName();
    if (diary.stage == 0 && scene == ResourceName::SCENE_INTRO)
        diary.Begin();
    BookTheStage();
    if (Hand::Tap({"BTN_pay"}))
        return;
    if (const auto popup = PopupManager::Instance().topPopup(); popup && Answer(*popup))
        return;
    if (LoadingManager::Instance().IsShowing())
        return;
    if (scene == ResourceName::SCENE_GAMEMAIN)
        return Play();
    if (scene != ResourceName::SCENE_WORLDMAP)
        return PassTitle();

    const auto town = WorldMapManager::Instance;
    if (Services.IsLoading() || !town->worldMapUI().isBottomUIShowing() ||
        !WorldTouchController::Instance()->TouchEnable() || town->IsSkinSelectionActive())
        return WatchTheTown();
    if ((_calmSteps = calm + 1) > CALM)
        SetOut();
}

void Traveller::Tell(EMoment inMoment)
{
    if (!onMoment)
        return;
    diary.Save();
    onMoment(inMoment);
}

void Traveller::PassTitle()
{
    Hand::Tap({"_loginSNSButton", "BTN_skip"});
}

// ---- In a stage

void Traveller::Play()
{
    if (Pupil::IsAsked())
        return Pupil::Obey();
    if (!InGame::IsInitialized || IngameTutoManager::It().IsPlaying() ||
        InGameFlowManager::It().IsLastbloop())
        return;
    if (OrdinaryPlayer::IsAsked())
        Move();
}

void Traveller::Move()
{
    if (InGameItemManager::It().ActiveItem() == INGAME_AX)
        return void(Hand::Tap({"button"}));
    if (++_moves == 4)
        Tell(EMoment::IN_A_STAGE);
    if (_moves > 2 && HasHadEnough())
        return Hand::PressBack();
    OrdinaryPlayer::MakeMove();
}

// He gives up once to make room for a friend's heart, and else after eight continues: a bear may stand on a
// ledge that nothing leads from.
bool Traveller::HasHadEnough() const
{
    constexpr int MOST_CONTINUES = 8;
    return IsDue("gave up", 5) || _continues >= MOST_CONTINUES;
}

void Traveller::BookTheStage()
{
    const auto& effects = LayerManager::It().EffectLayer;
    if (Scenes::ActiveName() != ResourceName::SCENE_GAMEMAIN || !effects || !InGame::IsInitialized)
        return;
    if (_board != Ref(effects->sceneObject())) {
        _board = effects->sceneObject();
        _moves = _coins = _continues = _axes = 0;
        _hasWon = false;
        diary.hearts -= PriceInHearts();
        for (const int item : std::exchange(_takenAlong, {}))
            diary.Receive(item, -1);
    }
    const auto newlyUsed = [](int inItem, int& ioCount) {
        const int before = std::exchange(ioCount, InGameItemManager::It().GetItemUsedCount(inItem));
        return std::max(ioCount - before, 0);
    };
    diary.cash -= _price * newlyUsed(INGAME_PLUS_TURN, _continues);
    diary.Receive(INGAME_AX, -newlyUsed(INGAME_AX, _axes));
    if (!InGameFlowManager::It().IsLastbloop())
        return;
    const int coins =
        std::max(effects->GetLastBloopCollectedCashCount(), LastbloopController::DEFAULT_BONUS_COIN_COUNT);
    diary.cash += coins - std::exchange(_coins, coins);
    if (!std::exchange(_hasWon, true)) {
        diary.hearts += PriceInHearts();
        ++diary.stage;
        ++diary.stars;
        Tell(EMoment::JUST_WON);
    }
}

// ---- In the town

void Traveller::WatchTheTown()
{
    if (WorldMapManager::Instance->IsSkinSelectionActive())
        return ChooseSkin();
    if (MissionScriptEventManager::Instance().playingEvent())
        Tell(EMoment::IN_A_SCENE);
    // The first lesson leaves him only the list.
    Hand::Tap({"BTN_picture", "BTN_missions"});
}

void Traveller::ChooseSkin()
{
    FrameLoop::Steps(30);
    for (const auto& skin : Scenes::FindComponents<SkinSelectionItem>())
        if (skin->IsActiveAndEnabled() && skin->cellIndex == Diary::SKIN)
            Hand::Tap(Hand::PixelOf(skin->sceneObject()));
    FrameLoop::Steps(30);
    Hand::Tap({keepsAccount ? "BTN_ok" : "BTN_cancel", "BTN_ok"});
}

bool Traveller::IsDue(const std::string& inErrand, int inStage) const
{
    return keepsAccount && diary.stage >= inStage && !diary.Has(inErrand);
}

const ServerStatics::Mission* Traveller::NextMission() const
{
    const ServerModel& model = ServerModel::Instance();
    const auto offered = MissionEventManager::Instance().GetMissionList(model.stage_info->current_episode,
                                                                        EMissionType::NORMAL);
    for (const auto* mission : offered)
        if (model.mission_stat_set.Find(mission->id) || mission->star <= model.user_attr->star)
            return mission;
    return nullptr;
}

void Traveller::SetOut()
{
    _calmSteps = 0;
    if (_moves > 0 && !_hasWon)
        diary.Note("gave up");
    diary.BookMissionsAndEvents();
    // Who doesn't try again learns later of what the server has done.
    if (const auto differences = diary.Differences(); keepsAccount && triesAgain && !differences.empty())
        throw std::runtime_error(
            Text::Format("Before stage {0}: {1}", diary.stage, Text::Join(differences, "; ")));

    if (_lacksCash || IsDue("bought", 4))
        Hand::Tap({"TopCoinUI"});
    else if (IsDue("got a heart", 5) && diary.hearts < 5)
        Hand::Tap({"BTN_mail"});
    // In the last ten seconds of a day there is no wheel.
    else if (!IsDue("spun", 7) || !Hand::Tap({Text::Format("WorldMapBanner_{0}", int(BANNER_ID_ROULETTE))}))
        Hand::Tap({NextMission() ? "BTN_missions" : "_btnStartStage"});
}
