#pragma once
#include "engine/motion/Tween.h"
#include "puzzle/items/tutorial/EIngameTutoStatus.h"
#include "puzzle/items/tutorial/IngameTutoSceneData.h"

/// Goes through the scenes of one lesson, and has `IngameTutoManager` show the parts of each. When the lesson
/// ends this object is destroyed, and its timers with it: nothing may follow a call that can end the lesson.
class IngameTutoSceneController : public Tracked {
public:
    /// False when there is no scene.
    bool Load(int inTutorialId);
    int BeginTurn() const { return _beginTurn; }
    void Show();
    bool IsPlaying() const { return _isPlaying; }
    void Close();
    void Clear();

    // ---- From scene to scene

    /// None when nothing is loaded.
    const IngameTutoSceneData* CurrentSceneData() const;
    void ShowScene(const IngameTutoSceneData& inScene);
    /// Nothing while the scene is locked.
    void ShowNextScene();
    /// Also while it is locked.
    void ShowPreviousScene();
    void ClearPreviousScene();
    bool SceneTransitionable() const { return _sceneTransitionable; }
    /// The popup turns a page: that scene becomes the current one, and isn't shown.
    void SetNextPopupScene();
    bool IsNextScenePopup() const;

    // ---- The current scene

    bool IsTouchableIndex(int inIndex) const;
    bool IsSceneTransitionTrigger(EIngameTutoStatus inId) const;
    /// Lets the swap go on that was held back. Without its two cells the lesson ends.
    void KeepSwapping();
    void SetHintBlock();
    static void DisplayHintBlock(const std::optional<HintInfo>& inHintInfo, bool isShown);
    /// Without any, those that pulse stop as they are.
    void SetBlockPunchScale(const std::vector<InGameTutoBlockPunchScale>& inPulses);
    static void ShowSpecialBubble(const InGameTutoSpecialBubbleData& inData);

private:
    std::vector<IngameTutoSceneData> _sceneDatas;
    size_t _curSceneIndex = 0;
    int _beginTurn = -1;
    bool _isPlaying = false, _sceneTransitionable = true;
    std::vector<Tween> _pulses;
};

/// What a scene may have done besides showing and waiting.
namespace InGameTutoPredefinedProcessor {
namespace EPredefinedProcess {
enum : int { NONE = -1, UNLOCK_ITEM_AX = 0 };
}

void Process(int inId, Callback<> onDone);
/// The lid comes off the axe's button.
void DoUnlockItemAxProcess(Callback<> onDone);
} // namespace InGameTutoPredefinedProcessor
