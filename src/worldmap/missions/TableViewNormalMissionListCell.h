#pragma once
#include "base/DateTime.h"
#include "engine/interface/Button.h"
#include "server/data/rows/Mission.h"
#include "ui/MRVBaseTableView.h"

class Animator;
class Figure;
class Label;
class PopupNormalMissionList;

enum class EGoodType { NONE = 0, CASH = 1, ITEM = 3, HEART = 5, STAR = 8 };

/// One mission in the list, with the one button that it has at this moment. A row that stands for a group has
/// a box for each of its missions.
class TableViewNormalMissionListCell : public MRVVerticalTableViewCell, public ButtonListener {
public:
    /// The mission takes no time; it takes time, and hasn't begun; it takes time, and has begun.
    enum class EEventType { NORMAL, TIME_BEGIN, TIME_END };

    void Reset(const ServerStatics::Mission& inMission, Ref<PopupNormalMissionList> inParent);
    /// isAnimationCandidate: the newest box is left to be ticked before the player's eyes.
    void SetCheckBox(bool isAnimationCandidate);
    void SetTutorialArrow() { OBJ_tutorialArrow->SetActive(true); }
    void DisableAllButtons();
    void SetMissionIcon();
    void UpdateUI();

    bool IsGroupCheckType() const { return _mission.group_id != "null"; }
    bool IsGroupCheckAnimationTarget() const
    {
        return IsGroupCheckType() && _completeGroupCount != _groupCheckBoxCount;
    }
    bool IsGroupCheckComplete() const
    {
        return IsGroupCheckType() && _totalGroupCount == _completeGroupCount;
    }
    /// The little koala stamps it as done; a box is ticked.
    RoutineHandle StartCheckAnimation(Callback<> inCallback)
    {
        return StartRoutine(Co_StartCheckAnimation(inCallback));
    }
    RoutineHandle StartGroupCheckAnimation(Callback<> inCallback)
    {
        return StartRoutine(Co_StartGroupCheckAnimation(inCallback));
    }

    void OnClickStar();
    void OnClickCoin();
    void OnClickComplete();
    void OnClickReward();

    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

private:
    Routine UpdateTime(DateTime inCompleteTime);
    Routine Co_StartCheckAnimation(Callback<> inCallback);
    Routine Co_StartGroupCheckAnimation(Callback<> inCallback);
    /// A star or a coin flies from its counter into the button, and the mission starts.
    Routine StartIconAnimation(EGoodType inGoodType);
    Routine Co_SendIcon(Transform& ioIcon, Vec2 inStart, Vec2 inEnd, float inStartScale, float inEndScale,
                        float inTime);
    void ShowPrice(int inPrice);

    Ref<SceneObject> OBJ_requireTime, OBJ_remainTime, OBJ_starFadeOut, OBJ_cashFadeOut, OBJ_checkBoxSet,
        OBJ_tutorialArrow, IMG_clear, _goodEffectTemplate;
    Ref<Image> OBJ_starIcon, OBJ_cashIcon, IMG_missionIcon;
    Ref<Button> BTN_missionStart, BTN_clearNowBuyTime, BTN_complete, BTN_getReward;
    Ref<Label> TXT_content, TXT_requireTime, TXT_remainTime, TXT_starCount, TXT_cash, TXT_star_fade,
        TXT_cash_fade;
    Ref<Figure> spine_zibzab;
    /// Each has its tick in "CheckInner".
    std::vector<Ref<SceneObject>> _checkBoxList;

    Ref<PopupNormalMissionList> _parent;
    ServerStatics::Mission _mission;
    EEventType _eventType = EEventType::NORMAL;
    /// What it costs to finish it now.
    int _coinCount = 0;
    int _totalGroupCount = 0, _completeGroupCount = 0;
    /// Boxes that were ticked before.
    int _groupCheckBoxCount = 0;
};
