#pragma once
#include "engine/draw/Sprite.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Image;
class InputField;
class Label;

/// The developers' panel beside the board: buttons that bend the rules, and a window with knobs for how
/// blocks fall and merge. A knob acts at once and is remembered; what was remembered acts only after
/// `LoadOPTData`.
class InGameTestModeUI : public MRVBehaviour {
public:
    static constexpr const char* PATH = "Prefabs/Ingame/UI/Test/InGameTestModeUI";

    /// In a development build it hides until the gear is tapped.
    void Init();
    void SetTestText(std::string_view inText);
    /// None hides the image.
    void SetTestImage(const Asset<Sprite>& inSprite);

    // ---- Buttons

    void OnClickFreeMoveButton();
    /// The stage begins anew, in the same scene.
    void OnClickResetButton();
    void OnClickClearButton();
    void OnClickFailButton();
    /// The automatic player.
    void OnClickTestButton();
    void OnClickImageButton();
    void OptToggle();

    // ---- Knobs: each reads its own field

    void LoadOPTData();
    void OnValueChange_Delay(const std::string&) { Store("_slidingDelayTime"); }
    void OnValueChange_DelayAfterNormalMatch(const std::string&)
    {
        Store("_slidingDelayTimeAfterNormalMatch");
    }
    void OnValueChange_Init(const std::string&) { Store("_initSpeed"); }
    void OnValueChange_Acc(const std::string&) { Store("_acceleration"); }
    void OnValueChange_Distance(const std::string&) { Store("_maxDistance"); }
    void OnValueChange_AfterMove(const std::string&) { Store("_composition"); }
    void OnValueChange_MoveLock(const std::string&) { Store("_moveLock"); }
    void OnValueChange_CutionTime(const std::string&) { Store("_cutionTime"); }
    void OnValueChange_CutionHeight(const std::string&) { Store("_cutionHeight"); }
    void OnValueChange_CutionScale(const std::string&) { Store("_cutionScale"); }
    void OnValueChange_CreateDelay(const std::string&) { Store("_blockCreateDelay"); }
    void DelayModeToggle() { Flip("_testDealyText"); }
    void MoveLockToggle() { Flip("_testMoveLockText"); }
    void VelocityAlignToggle() { Flip("_testVelocityAlign"); }

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;

private:
    void ShowFreeMove();
    /// Knobs and switches go by the names of their fields and labels.
    void Store(std::string_view inKnob);
    void Flip(std::string_view inSwitch);
    template <class T> T& Control(std::string_view inName) const;

    Ref<SceneObject> _testFreemoveOnButton, _testFreemoveOffButton, _testWindow;
    Ref<Label> _testText;
    Ref<Image> _testImage;
};
