/*
 * Plays the scene of a mission, tells the server what came of it, and goes on by itself to
 * whatever follows. A scene is loaded into `_scriptEvent`, played, and then replayed without being
 * shown to collect its changes; these go to the server in one batch with the mission's progress.
 * Once that is accepted, `GoOnAfter` starts a connected mission, moves to the next area or ends
 * the chain. The caller's callback is handed from step to step and called at the end, but not
 * after a refusal by the server. `GotoMissionReady` uses the same `_scriptEvent` to replay all
 * scenes before a mission, so it replaces the scene that was loaded.
 */
#include "story/missions/MissionScriptEventManager.h"
#include "app/popups/SimplePopup.h"
#include "base/Lists.h"
#include "engine/Clock.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/lifetimes/KeptInstance.h"
#include "server/client/api/Server.h"
#include "server/client/local/UserDataManager.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "story/missions/MissionEventManager.h"
#include "story/missions/MissionOutcome.h"
#include "story/panels/WorldMapMissionButton.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "story/script/BaseScriptEventData.h"
#include "story/script/MRVLuaState.h"
#include "story/talk/PopupEventDialogue.h"
#include "story/talk/PopupTalkBox.h"
#include "ui/PopupManager.h"
#include "worldmap/bubbles/BubbleController.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/map/WorldMapUserFlagDataManager.h"
#include "worldmap/town/WorldMapManager.h"
#include "worldmap/town/WorldMapMessages.h"

COMPONENT(MissionScriptEventManager);

using namespace MessageWorldMapUI;

namespace {
/// nullptr unless its time has begun and it isn't cleared.
const ServerDatas::MissionStat* Running(const std::string& inMissionId)
{
    const auto* record = ServerModel::Instance().mission_stat_set.Find(inMissionId);
    return record && record->playingTimeMission() ? record : nullptr;
}

// A mission without a time is cleared by its one scene. One with a time is played twice: the first
// time just sets a record with a count of 0, the second time, with that record running, clears it.
ServerCall ProgressOf(const ServerStatics::Mission& inMission)
{
    if (!inMission.timeMission())
        return Server::mission_clear(inMission.id, false);
    // The flag tells whether time was still left: with an end at 12:00 it is true at 11:50 and
    // false at 12:05.
    if (const auto* running = Running(inMission.id))
        return Server::mission_clear(inMission.id,
                                     running->complete_tm > ServerModel::Instance().localServerTime());
    Json attributes;
    attributes.Set(MissionOutcome::COUNT_KEY, 0);
    return Server::mission_set(inMission.id, attributes);
}

// Parts without changes add no call, so a scene that changes nothing leaves the batch as it was.
void AddOutcome(std::vector<ServerCall>& ioBatch, const MissionOutcome& inOutcome, bool inIsTest)
{
    if (inOutcome.structures.Count())
        ioBatch.push_back(Server::structure_set(inOutcome.structures));
    if (inOutcome.characters.Count())
        ioBatch.push_back(Server::character_set(inOutcome.characters));
    if (!inOutcome.skins.empty())
        ioBatch.push_back(Server::skin_buySkin(Text::Join(inOutcome.skins, ","), inIsTest));
}

void AddTownFlag(std::vector<ServerCall>& ioBatch)
{
    // Sent only when a scene has changed something in it; the whole flag goes as one text.
    if (const auto& town = WorldMapUserFlagDataManager::Instance(); town.Isdirty())
        ioBatch.push_back(Server::userflag_update(UserFlagExtension::WORLD_MAP_DATA, town.ToJsonString()));
}

// The counterpart of what `StartMission` does to the town. The popups are closed here as well,
// since they stay open from line to line and a script may lack its end event.
void GiveTheTownBack()
{
    if (const auto box = PopupManager::Instance().GetPopup<PopupTalkBox>())
        box->Exit();
    if (const auto dialogue = PopupManager::Instance().GetPopup<PopupEventDialogue>())
        dialogue->Exit();
    WorldCameraController::Instance()->Clear();
    Publish(MessageBtnFastForwardEnable{false});
    WorldMapManager::Instance->BubbleManager()->SetObjectBubbleEnable(true);
}
} // namespace

MissionScriptEventManager& MissionScriptEventManager::Instance()
{
    return KeptInstance<MissionScriptEventManager>("[SCRIPT_EVENT_MANAGER]");
}

// ---- A chain of missions

void MissionScriptEventManager::StartMission(Callback<> inCallback, int inAreaId,
                                             const std::string& inMissionId)
{
    // Wrapped once, at the start of the chain. However many missions follow, the town is given
    // back when the last one is through, before the caller hears of it.
    const Callback<> end(this, [=] {
        GiveTheTownBack();
        inCallback();
    });
    // Loading comes before anything is hidden. If it fails the caller is still called, or it would
    // wait for good.
    if (!LoadEventByMissionId(inMissionId))
        return end();
    WorldMapManager& town = *WorldMapManager::Instance;
    Publish(MessageBtnFastForwardEnable{true});
    town.CloseTimeMissionBubble(inMissionId);
    town.ScriptEventManager()->StopIdleEvent();
    town.CloseAllCharacterBubbles();
    town.BubbleManager()->SetObjectBubbleEnable(false);
    PlayLoaded(end, inAreaId, inMissionId);
}

void MissionScriptEventManager::StartConnectedMission(Callback<> inCallback, int inAreaId,
                                                      const std::string& inMissionId)
{
    // The town is already cleared for the scene at this point of a chain, so there is nothing to
    // prepare. A mission whose scene can't be loaded ends the chain here, without being reported
    // to the server.
    LoadEventByMissionId(inMissionId) ? PlayLoaded(inCallback, inAreaId, inMissionId) : inCallback();
}

void MissionScriptEventManager::PlayLoaded(Callback<> inCallback, int inAreaId,
                                           const std::string& inMissionId)
{
    // The flag of the ended scene is ignored: the mission is reported whether it ran to its end or
    // not.
    StartEvent({this, [=, this](bool) { MissionComplete(inCallback, inAreaId, inMissionId); }});
}

void MissionScriptEventManager::MissionComplete(Callback<> inCallback, int inAreaId,
                                                const std::string& inMissionId)
{
    // The row is there, as `LoadEventByMissionId` has found it before the scene could play.
    std::vector<ServerCall> batch = {ProgressOf(*Statics::Instance().mission.Find(inMissionId))};
    // Replays the scene that is still loaded, so it has to happen before the next mission replaces
    // it.
    GetUpdateObjectJson(batch);
    Send(Server::batch(batch), {this, [=, this] { GoOnAfter(inCallback, inAreaId, inMissionId); }}, [] {
        const std::string message = ServerModel::Instance().latestErrorMessage();
        return message.empty() ? "ERROR!" : ProjectExtensions::Locale(message);
    });
}

void MissionScriptEventManager::GoOnAfter(Callback<> inCallback, int inAreaId, const std::string& inMissionId)
{
    MissionEventManager& missions = MissionEventManager::Instance();
    // A time mission that has just begun is accepted by the server but not cleared, and isn't
    // remembered yet.
    if (missions.IsCompleteMission(inMissionId))
        missions.AddPrevCompleteMissionIds(inMissionId);
    WorldMapManager::Instance->CheckTimeMissionBubble();
    const auto next = missions.WhatComesNext(inAreaId);
    // This closes the circle: the connected mission comes back here when its own batch is
    // accepted, until none follows.
    if (next.mission)
        return StartConnectedMission(inCallback, inAreaId, next.mission->id);
    if (next.isAreaOver)
        return GoToNextAreaAndStartScript(inCallback, inAreaId + 1);
    inCallback();
    Publish(WorldMapMissionButton::SetMissionNewIcon{});
}

// `inAreaId` is already the new area. The server has to accept it before anything plays there;
// then a connected mission starts by itself, and without one the chain ends.
void MissionScriptEventManager::GoToNextAreaAndStartScript(Callback<> inCallback, int inAreaId)
{
    const auto begin = [=, this] {
        const auto* mission = MissionEventManager::Instance().WhatComesNext(inAreaId).mission;
        mission ? StartConnectedMission(inCallback, inAreaId, mission->id) : inCallback();
    };
    Send(Server::stage_info_set(ServerModel::Instance().currentStage(), inAreaId, false), {this, begin}, [] {
        const auto& error = ServerModel::Instance().error;
        return error ? error->msg : ProjectExtensions::Locale("NO_ERROR_MESSAGE");
    });
}

// `inExcuse` is a function and not a text, because the error is in the model only after the answer
// has come.
void MissionScriptEventManager::Send(const ServerCall& inCall, Callback<> inOnAccepted,
                                     std::string (*inExcuse)())
{
    const auto answered = [=, this](bool inIsAccepted) {
        if (inIsAccepted)
            return inOnAccepted();
        // The chain breaks off here, so the doubled clock has to be set back or it would stay on
        // behind the alert and the title.
        SetFastFoward(false);
        // Who waits for the mission hears nothing on the way to the title.
        SimplePopup::Alert(inExcuse(), Callback<>::Free([inOnAccepted] { Services.GoToTitle(); }),
                           {.titleText = "!"});
    };
    // An answer that comes after the town has gone concerns nobody.
    inCall.SendBehindSpinner({&*WorldMapManager::Instance, answered});
}

// ---- The scene

bool MissionScriptEventManager::LoadEventByMissionId(const std::string& inMissionId)
{
    const auto* mission = Statics::Instance().mission.Find(inMissionId);
    if (!mission)
        return false;
    const auto names = mission->ScriptNames();
    // Without a time, or without separate names, the `script_name` is taken as it stands.
    if (!mission->timeMission() || names.empty())
        return LoadEventFromPackage(mission->script_name);
    // The first script begins the time, the second is for when it is running. With one name the
    // index is min(1, 0) = 0, with two or more it is 1. The check for no names above keeps `size()
    // - 1` from wrapping around.
    return LoadEventFromPackage(Running(inMissionId) ? names[std::min<size_t>(1, names.size() - 1)]
                                                     : names[0]);
}

bool MissionScriptEventManager::LoadEventFromPackage(const std::string& inScriptName)
{
    // Events of the scene before must not mix with the new ones, so this also leaves nothing
    // loaded when the script can't be read.
    _scriptEvent.Clear();
    return _scriptEvent.SetScript(MRVLuaStateManager::Instance().Script(), inScriptName);
}

void MissionScriptEventManager::StartEvent(Callback<bool> inCompleteCallback)
{
    Log::Info("START SCRIPT EVENT");
    // Goes through a `Ref`, so the question can still be asked when this component is gone, and is
    // then answered with no.
    Services.IsStoryPlaying = [runner = Ref(this)] { return runner && runner->playingEvent(); };
    // Taken off before it is added, so a scene started over another one isn't updated twice per
    // frame.
    RemoveUpdater();
    if (WorldMapManager::Instance)
        WorldMapManager::Instance->Updater.Add(this, &MissionScriptEventManager::Updater);
    const auto ended = [=, this](bool inIsComplete) {
        // Has to come before the callback. That may lead to the next scene, which adds the updater
        // anew, and removing it afterwards would leave that scene standing still.
        RemoveUpdater();
        inCompleteCallback(inIsComplete);
    };
    _scriptEvent.StartEvent({this, ended});
}

void MissionScriptEventManager::StopAllEvents()
{
    _scriptEvent.Stop();
    RemoveUpdater();
}

void MissionScriptEventManager::Clear()
{
    _scriptEvent.ResetData();
    _scriptEvent.Clear();
    RemoveUpdater();
    SetFastFoward(false);
}

void MissionScriptEventManager::RemoveUpdater()
{
    // The town may have gone already, and its `Updater` with it.
    if (WorldMapManager::Instance)
        WorldMapManager::Instance->Updater.Remove(this, &MissionScriptEventManager::Updater);
}

// The clock's scale isn't tied to a scene, so it stays at 2 until someone calls this with false,
// as `Clear` and a refused `Send` do.
void MissionScriptEventManager::SetFastFoward(bool inIsOn)
{
    _isFastForward = inIsOn;
    Clock::SetScale(inIsOn ? 2 : 1);
}

// ---- The replay

void MissionScriptEventManager::GetUpdateObjectJson(std::vector<ServerCall>& ioBatch) const
{
    MissionOutcome outcome;
    GetUpdateObjectJsonData(outcome);
    AddOutcome(ioBatch, outcome, false);
    AddTownFlag(ioBatch);
}

// In an order in which a run could complete them; those that could never start are left out.
void MissionScriptEventManager::GetUpdateObjectJsonData(MissionOutcome& ioOutcome) const
{
    // Goes through the list until a pass adds nothing. Say 1 is a first event, 3 is triggered by 1
    // and 2 by 3: the first pass takes 1 and 3, the second takes 2, the third finds nothing and
    // ends it. `before` starts at SIZE_MAX so that the first pass happens at all.
    std::vector<int64_t> done;
    for (size_t before = SIZE_MAX; std::exchange(before, done.size()) != done.size();)
        for (const auto& [id, event] : PlayDataList())
            if (!Lists::Has(done, id) && (event->IsFirstEvent() || event->CheckTrigger(done))) {
                done.push_back(id);
                event->Replay(ioOutcome);
            }
}

bool MissionScriptEventManager::GotoMissionReady(Callback<bool> inCallback, const std::string& inMissionId,
                                                 bool inByAdmin)
{
    const Statics& tables = Statics::Instance();
    // All refusals come before the batch is built, so the server's town is untouched. The caller
    // hears of it twice, by the callback and by the result.
    const auto refuse = [&](const char* inReason) {
        Log::Error(Text::Format("The town can't be made ready for {0}: {1}", inMissionId, inReason));
        WorldMapUserFlagDataManager::Instance().Parse(false);
        inCallback(false);
        return false;
    };
    // Checked first because the loop below stops at this id; with an unknown one it would run
    // through the whole table.
    if (!tables.mission.Has(inMissionId))
        return refuse("there is no such mission");
    WorldMapUserFlagDataManager::Instance().Parse(true);
    // Collects everything from the empty town on: the structures that stand there from the start,
    // then the changes of each scene in playing order.
    MissionOutcome outcome{inByAdmin};
    for (const auto& [id, structure] : tables.world_structure)
        if (structure.enable_from_start)
            outcome.Show(id, structure.default_animation_name);
    std::vector<std::string> done;
    int episode = 1;
    // The order of the table is taken as the order of play: what stands before the wanted mission
    // counts as done.
    for (const auto& [id, mission] : tables.mission) {
        if (id == inMissionId)
            break;
        done.push_back(id);
        // Ends as the area of the last mission before the wanted one, and stays 1 if there is
        // none. With areas 1, 1 and 2 before it, the episode is 2.
        episode = std::max(mission.area, 1);
        for (const std::string& script : mission.ScriptNames()) {
            if (!LoadEventFromPackage(script))
                return refuse("a scene before it can't be read");
            // Reads the scene that was loaded just above, and adds to the same outcome as those
            // before it.
            GetUpdateObjectJsonData(outcome);
        }
    }

    // The resets lead the batch, so they don't wipe out what is set after them.
    std::vector<ServerCall> batch = {Server::structure_reset(), Server::character_reset(),
                                     Server::mission_reset()};
    if (!inByAdmin)
        batch.push_back(Server::skin_reset());
    AddOutcome(batch, outcome, true);
    // Nothing is done yet when the first mission is wanted, and the call is left out.
    if (!done.empty())
        batch.push_back(Server::mission_test_clear(Text::Join(done, ",")));
    if (const auto& stage = *ServerModel::Instance().stage_info; stage.current_episode != episode)
        batch.push_back(Server::stage_info_set(stage.current_stage, episode, true));
    AddTownFlag(batch);
    if (inByAdmin)
        batch.push_back(
            Server::userflag_del(std::vector<std::string>{UserFlagExtension::MISSION_UPDATED_BY_ADMIN}));
    // The true below says just that the batch is on its way; whether the server took it comes
    // through the callback.
    Server::batch(batch).Send(std::move(inCallback));
    return true;
}
