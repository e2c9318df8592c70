#pragma once
#include "engine/interface/Button.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Hashtable;

/// The gear, and what unfolds below it: the switches for music and sounds, and the way out.
class InGameSettingPanel : public MRVBehaviour, public ButtonListener {
public:
    void Init();
    /// Closes it as well, when it is not.
    void SetTouchable(bool isTouchable);
    bool IsTouchable() const { return _isTouchable; }
    bool PanelOpened() const { return _panelOpened; }

    /// The gear.
    void OnSettingBtnClicked();
    void OpenPanel();
    void ClosePanel();
    /// Shows how the two switches stand.
    void SetSoundButtons();
    void OnBGMBtnClicked() { OnSwitchClicked(_bgmSwitch); }
    void OnEffectBtnClicked() { OnSwitchClicked(_effectSwitch); }
    /// Asks whether the player wants to leave the stage.
    void OnEndBtnClicked();
    /// Reports the axes that the server hasn't heard of, and asks whether to begin anew.
    void RestartGame();

    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

private:
    /// Two buttons in one place; the one that is seen tells how the switch stands.
    struct Switch {
        Ref<Button> on, off;
        void Show(bool isOn) const;
        bool IsOn() const;
    };
    /// What slides out from below the gear, and how long that takes.
    struct Slider {
        Ref<SceneObject> object;
        float openY, closedY, seconds;
    };
    std::array<Slider, 4> Sliders() const;
    void Move(bool isOpening);
    void OnSwitchClicked(const Switch& inSwitch);
    void OnExitPopupClosed(const Hashtable& inAnswer);

    Ref<SceneObject> _bgImage, _bgm, _effect, _btnEnd, _btnFold, _settingImage;
    Switch _bgmSwitch, _effectSwitch;
    bool _panelOpened = false, _popupOpened = false, _isTouchable = false;
};
