#pragma once
#include "base/Ref.h"
#include "puzzle/items/tutorial/EIngameTutoStatus.h"

class Hashtable;
class IngameTutorialLayer;
class IngameTutoSceneController;
class InGameTutoCharacterController;
class SpecialBubbleController;
struct InGameTutoCharacterData;
struct InGameTutoFingerData;
struct InGameTutoImagePopupData;
struct InGameTutoNormalBubbleData;
struct InGameTutoPunchInfoData;
struct InGameTutoSpecialBubbleData;
struct IngameTutoSceneData;

/// The lessons that the friends give on the board: scenes, one after the other, each of which shows something
/// and waits for the player to do something. The driver tells it what he did, and asks it what he may do.
class IngameTutoManager : public Tracked {
public:
    /// The pictures that explain the cleaner; no stage has them for its lesson.
    static constexpr int TUTO_ID_CLEANER_POPUP_TUTO = -1;
    /// The middle of the board: who learns to aim the cleaner has to aim over it.
    static constexpr int CLEANER_TUTO_TARGET_INDEX = 49;
    static constexpr const char* TUTO_LAYER_PATH = "Prefabs/Ingame/UI/Tutorial/IngameTutorialLayer";

    static IngameTutoManager& It();

    // ---- Which lesson, and when

    /// The id of the level's lesson; -1 when it has none, or the player isn't ready for it.
    int HasTutorial() const;
    /// He has just had an item's lesson before the stage: that on the board follows only then.
    void SetItemTutorialMode() { _isItemTutorialMode = true; }
    /// In place of what was loaded. False when it has no scenes.
    bool LoadTutorial(int inTutoId);
    /// The moves that are left when it begins; -1 for the start of the stage, and when none is loaded.
    int BeginningTurn() const;
    bool HasTutorialAt(int inTurn) const { return BeginningTurn() > 0 && BeginningTurn() == inTurn; }
    bool IsTutorialBeginningAtFirst() const;
    void ShowTutorial();
    /// Unless a lesson plays.
    void ShowCleanerImageTutorial();
    bool IsPlaying() const;
    /// Ends it. Its bubble may be left hidden in place of being destroyed.
    void CloseScene(bool destroy);
    void Clear();

    // ---- The player. A lesson that doesn't play, also one that waits for a later move, hears nothing and
    // allows everything.

    void SetStatus(EIngameTutoStatus inStatus);
    bool IsWatingFor(EIngameTutoStatus inStatus) const;
    /// He has done what was asked; the next scene comes when the board is at rest.
    bool IsWatingForIdle() const { return _isWatingForIdle; }
    /// A cell, or something of `InGameTutorialUIMask`.
    bool IsTouchableIndex(int inIndex) const;
    bool CheckSwapTutoValid(int inLhsIndex, int inRhsIndex) const;
    /// The scene isn't locked, and nothing of it is still coming in.
    bool CanTouchable() const;
    bool HasOpeningBubble() const;
    bool IsLockedNow() const;
    bool SceneTransionable() const { return !IsLockedNow(); }

    // ---- The scenes

    /// None when no lesson is loaded.
    const IngameTutoSceneData* CurrentSceneData() const;
    void ShowPreviousScene();
    void SetNextPopupScene();
    bool IsNextScenePopup() const;
    /// None when the current scene is no page.
    const InGameTutoImagePopupData* GetImagePopupData() const;
    void SetTutoHintBlock();

    // ---- Their parts

    void ShowDimmedLayer(const std::vector<InGameTutoPunchInfoData>& inHoles, bool isConnectedDimmed);
    void ShowNormalBubble(const InGameTutoNormalBubbleData& inData);
    void ShowFinger(const InGameTutoFingerData& inData);
    void HideDimmed();
    void HideBubbleLayer();
    void HideFinger();
    /// These three; special bubbles and characters stay.
    void HideAll();
    void ShowSpecialBubble(const InGameTutoSpecialBubbleData& inData);
    void HideSpecialBubble();
    void ShowCharacter(const InGameTutoCharacterData& inData);
    void HideCharacter();
    void ShowInfoPopup();
    void DoPredefinedProcess(const std::vector<int>& inIds);

private:
    IngameTutoManager();
    ~IngameTutoManager() override;

    void OnScreenTouched();
    void WaitForIdle();
    void OnInfoPopupClosed(const Hashtable& inParam);

    std::unique_ptr<IngameTutoSceneController> _sceneController;
    Ref<IngameTutorialLayer> _tutoLayer;
    const std::unique_ptr<SpecialBubbleController> _specialBubbleController;
    const std::unique_ptr<InGameTutoCharacterController> _characterController;
    bool _isWatingForIdle = false, _isItemTutorialMode = false;
};
