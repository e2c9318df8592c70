#pragma once
#include "ui/MrvPopup.h"

class Figure;
class Image;
class Label;
class MissionListScene;
class Sprite;
class TableViewNormalMissionList;

/// The list of what the town needs. It replays what has happened since the player last looked, and hands the
/// mission that he chooses back to its opener; it tells the server nothing, and takes nothing from him.
class PopupNormalMissionList : public MrvPopup, public I_WorldMapUI {
public:
    /// `S_MISSION_ID` is its answer. In the lesson the player can't leave without choosing.
    enum class EParam { I_AREA_ID, S_MISSION_ID, B_TUTORIAL };

    // What its table and cells publish.
    struct MessageNotEnoughStar {};
    struct MessageNotEnoughCoin {};
    struct StartMission {
        std::string MissionId;
    };
    struct MessageInteraction {
        bool Interaction = false;
    };

    /// Each animation that mustn't be disturbed takes a hold, and gives it back. Buttons do nothing
    /// meanwhile.
    void SetAnimationDelay(bool isPush);
    bool IsHeld() const { return animationDelay > 0; }

    /// Nothing is left to do; with missions still to be ticked off, that isn't said yet.
    void SetCommingSoon(int prevClearMissionCount);
    /// The friends cheer while a mission is ticked off.
    void ZibzabMissionClearAnimation(bool bShow);
    Routine Co_ProgressBarMove();

    // ---- The gift box, which stands for a mission that costs nothing

    void SetSpineRewardClickable(const std::string& inMissionId) { _reward_mission_id = inMissionId; }
    /// At once, or with a flourish once the progress bar has grown.
    void OnMissionClearShowGift(bool showNow);
    bool isGetableMissionReward() const;
    void GetMissionReward();
    /// Opens it, shows what is in it, and then starts that mission.
    void Collect(const std::string& inMissionId);
    /// Closes with that answer.
    static void Start(const std::string& inMissionId);

    /// Until the story begins.
    bool TopUIEnable() const override { return !HasParam(EParam::S_MISSION_ID); }
    bool BottomUIEnable() const override { return false; }
    void OnButtonEvent(Ref<Button> inButton) override;
    void OnAndroidBackbutton() override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;
    void PostClose() override;

private:
    struct Progress {
        /// `recent` of the complete ones haven't been ticked off yet.
        int total, complete, recent;
    };
    Progress CountMissions() const;
    void ShowCount(int inDone, int inTotal);
    void ShowBar(float inDone, int inTotal);
    const char* RaisedCounters() const { return _isTutorial ? "Star" : "Heart,Cash,Star"; }
    Routine Co_ShowMissionClearGiftBox();

    void ExitWithMission(const StartMission& inMessage);
    void ExitWithNotEnoughStar(const MessageNotEnoughStar&);
    void ExitWithNotEnoughCoin(const MessageNotEnoughCoin&);
    void ExitAndThen(void (*inNext)());
    void SetInteraction(const MessageInteraction& inMessage);

    Ref<TableViewNormalMissionList> _tableView;
    Ref<MissionListScene> _scene;
    Ref<Animator> OBJ_giftIcon;
    Ref<SceneObject> OBJ_noMission, OBJ_progress, OBJ_collider, IMG_appUpdate, IMG_comingSoon,
        IMG_progress_gage, RT_rewardAppearPos;
    Ref<Image> IMG_missionBG, IMG_table;
    /// By area.
    std::vector<Asset<Sprite>> m_spr_bg, m_spr_table;
    Ref<Button> BTN_spine_reward, BTN_close;
    Ref<Label> TXT_mission_progress, TXT_title, TXT_comingSoon;

    int _areaId = 0, animationDelay = 0;
    bool _isTutorial = false, isAnimationPlaying = true;
    bool progressMoveStart = false, progressMoveEnd = false;
    std::string _reward_mission_id;
};
