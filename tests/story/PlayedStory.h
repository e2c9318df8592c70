#pragma once
#include "base/HeardLog.h"
#include "server/data/statics/Statics.h"
#include "standin/server/PlayerCall.h"
#include "story/missions/MissionEventManager.h"
#include "story/missions/MissionOutcome.h"
#include "story/missions/MissionScriptEventManager.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "story/script/BaseScriptEventData.h"
#include "story/script/MRVLuaState.h"
#include "worldmap/PlayedTown.h"
#include "worldmap/characters/CharacterManager.h"
#include "worldmap/missions/MissionStart.h"

/// A player with stars to spend, who reads what he is told.
class PlayedStory : public PlayedTown {
protected:
    static MissionScriptEventManager& Runner() { return MissionScriptEventManager::Instance(); }
    static WorldMapScriptEventManager& Life() { return *Town().ScriptEventManager(); }
    static Ref<CharacterObject> Friend(std::string_view inId)
    {
        return Town().CharacterManager()->GetCharacter(inId);
    }
    static void Write(std::string_view inScenes)
    {
        MRVLuaStateManager::Instance().Script()->Run(inScenes, "test");
    }

    /// The player of these tests has paid for them, but hasn't seen them.
    static constexpr const char* OPENING[] = {"AREA01_ARRIVAL", "AREA01_ABORTWORK_BROKENWOOD"};

    explicit PlayedStory(bool inIsNewPlayer = true)
    {
        if (!inIsNewPlayer)
            return;
        host.Server().Administer(Services.UserId(), [](const PlayerCall& inCall) {
            auto attr = inCall.player.Get<ServerDatas::UserAttr>("user_attr");
            attr.star = STARS;
            attr.cash = 1000;
            inCall.player.Keep(attr, "user_attr");
        });
        Send({Server::mission_clear("AREA01_ARRIVAL", false)});
    }

    /// Starts the game again, with the town of somebody who has done all before that mission.
    static void JumpTo(const std::string& inMission)
    {
        std::optional<bool> isReady;
        Runner().GotoMissionReady({&Town(), [&](bool inIsReady) { isReady = inIsReady; }}, inMission, false);
        RunUntil([&] { return isReady.has_value(); });
        ASSERT_EQ(isReady, true);
        Restart();
    }
    static constexpr int STARS = 50;
    static void Restart()
    {
        Services.GoToTitle();
        PassTitle();
    }

    void Choose(const std::string& inMission)
    {
        isOver = false;
        MissionStart::Play(model.stage_info->current_episode, inMission,
                           {&Town(), [this] { isOver = true; }});
    }
    /// With those that follow by themselves. A chain may take minutes.
    template <class F> void Play(const std::string& inMission, F inEachFrame)
    {
        Choose(inMission);
        for (int frame = 0; frame < 60 * 300 && !isOver; ++frame) {
            inEachFrame();
            FrameLoop::Step();
        }
        if (!isOver)
            Save("story-stuck");
        for (const int64_t id : Runner().PlayingPlayDataIds())
            ADD_FAILURE() << "It waits for event " << id << ", "
                          << (*Runner().PlayDataList().Find(id))->Kind().name;
        ASSERT_TRUE(isOver) << inMission << " never ends";
    }
    void Play(const std::string& inMission) { Play(inMission, GoOn); }
    /// "" when all are done.
    std::string NextMission() const
    {
        const auto offered = MissionEventManager::Instance().GetMissionList(model.stage_info->current_episode,
                                                                            EMissionType::NORMAL);
        return offered.empty() ? "" : offered.front()->id;
    }

    /// The button by which the scene goes on, while it waits for the player; else none.
    static Ref<SceneObject> Awaited()
    {
        const auto popup = PopupManager::Instance().topPopup();
        const SceneObject& front =
            popup ? popup->sceneObject() : *Town().sceneObject().Find("WorldMapUI/PictureUI");
        if (const auto sign = front.FindAnywhere("next"); sign && sign->IsActive())
            return front.FindAnywhere(popup ? "BTN_talk" : "BTN_picture");
        return Town().IsSkinSelectionActive()
                   ? Town().sceneObject().Find("WorldMapUI/SkinSelection/panel/BTN_ok")
                   : nullptr;
    }
    static void GoOn()
    {
        if (const auto button = Awaited()) {
            const Rect place = button->GetComponentAbove<Canvas>()->PixelsOf(button->rectTransform());
            Hold({place.x + place.width / 2, place.y + place.height / 2}, 2);
        }
    }

    /// What the server knows of the town, but for when it came to be.
    std::string Records() const
    {
        std::set<std::string> lines;
        for (const auto& [id, row] : Statics::Instance().world_structure) {
            const auto* record = model.structure_stat_set.Find(id);
            if (record ? record->enable : row.enable_from_start)
                lines.insert(id + " " + (record ? record->animation : row.default_animation_name));
        }
        for (const auto& [id, who] : model.character_set)
            lines.insert(Text::Format("{0} {1} {2} {3}", id, who.index, who.Visible, who.Fixed));
        for (const auto& [id, skins] : model.structure_skins_set)
            lines.insert(skins.usingSkinId());
        for (const auto& [id, mission] : model.mission_stat_set)
            lines.insert(Text::Format("{0} {1}", id, mission.isClear()));
        lines.insert(Text::Format("area {0} {1}", model.stage_info->current_episode,
                                  model.user_flag_set.Find("WORLD_MAP_DATA")->value));
        return Text::Join(std::vector(lines.begin(), lines.end()), "\n");
    }

    /// Where stars and structures are not as the missions that the server knows of have left them; "" when
    /// all is right.
    std::string DifferencesToTheScripts() const
    {
        MissionOutcome outcome;
        int stars = STARS + 1; // The opening was paid for before he got them.
        for (const auto& [id, mission] : Statics::Instance().mission) {
            const auto* record = model.mission_stat_set.Find(id);
            stars -= record ? mission.star : 0;
            for (size_t i = 0; record && i < (record->isClear() ? mission.ScriptNames().size() : 1); ++i) {
                Runner().LoadEventFromPackage(mission.ScriptNames()[i]);
                Runner().GetUpdateObjectJsonData(outcome);
            }
        }
        std::string differences = stars == model.user_attr->star ? "" : "stars ";
        for (const auto& [id, row] : Statics::Instance().world_structure) {
            const Json& left = std::as_const(outcome.structures)[id];
            const bool stands = left.Count() ? left["enable"].Text() == "True" : row.enable_from_start;
            const std::string state = left.Count() ? left["animation"].Text() : row.default_animation_name;
            const auto* record = model.structure_stat_set.Find(id);
            if ((record ? record->enable : row.enable_from_start) != stands ||
                (stands && (record ? record->animation : row.default_animation_name) != state))
                differences += id + " ";
        }
        return differences;
    }

    bool isOver = false;
};
