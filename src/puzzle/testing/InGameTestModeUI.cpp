/*
 * Ties the fields and switches of a test window to the live GameConfig values, and lets buttons
 * reset, clear or fail the running stage. Two tables link each control to its preference key and
 * its variable. OnCreate shows the live values, LoadOPTData replaces them with the stored ones,
 * and Store and Flip write a change to both the variable and the preferences.
 */
#include "puzzle/testing/InGameTestModeUI.h"
#include "engine/Scenes.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Image.h"
#include "engine/interface/InputField.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGame.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/session/MainEngine.h"
#include "puzzle/testing/TestManager.h"

COMPONENT(InGameTestModeUI);

namespace {
using namespace GameConfig;
using UI = InGameTestModeUI;

// The value is a pointer into GameConfig, so Set changes the running game at once. The key is a
// text of its own and need not match the variable: BLOCK_COMPOSITION_TIME is kept under
// REMOVE_AFTER_MOVE_TIME. Changing a key would cut the knob off from what was stored before.
constexpr struct Knob {
    std::string_view control, key;
    std::variant<float*, int*> value;
    void (UI::*onChanged)(const std::string&);

    std::string Get() const
    {
        return std::visit([](auto* inValue) { return Text::Format("{0}", *inValue); }, value);
    }
    /// What is no number is 0.
    void Set(const std::string& inText) const
    {
        // The type of the variable decides how the text is read; a new kind of value needs a
        // branch here as well as in the variant.
        if (std::holds_alternative<int*>(value))
            *std::get<int*>(value) = ExtensionMethod::IntValue(inText);
        else
            *std::get<float*>(value) = ExtensionMethod::FloatValue(inText);
    }
} KNOBS[] = {
    {"_slidingDelayTime", "GameConfig.BLOCK_SLIDING_DELAY_AFTER_FX", &BLOCK_SLIDING_DELAY_AFTER_FX,
     &UI::OnValueChange_Delay},
    {"_slidingDelayTimeAfterNormalMatch", "GameConfig.BLOCK_SLIDING_DELAY_AFTER_NORMAL_MATCH",
     &BLOCK_SLIDING_DELAY_AFTER_NORMAL_MATCH, &UI::OnValueChange_DelayAfterNormalMatch},
    {"_initSpeed", "GameConfig.BLOCK_SLIDING_INITIAL_SPEED", &BLOCK_SLIDING_INITIAL_SPEED,
     &UI::OnValueChange_Init},
    {"_acceleration", "GameConfig.BLOCK_SLIDING_ACCELERATION", &BLOCK_SLIDING_ACCELERATION,
     &UI::OnValueChange_Acc},
    {"_maxDistance", "GameConfig.BLOCK_SLIDING_MAX_DISTANCE_PER_FRAME", &BLOCK_SLIDING_MAX_DISTANCE_PER_FRAME,
     &UI::OnValueChange_Distance},
    {"_composition", "GameConfig.REMOVE_AFTER_MOVE_TIME", &BLOCK_COMPOSITION_TIME,
     &UI::OnValueChange_AfterMove},
    {"_moveLock", "GameConfig.BLOCK_COMPOSITION_LOCK_TIME", &BLOCK_COMPOSITION_LOCK_TIME,
     &UI::OnValueChange_MoveLock},
    {"_cutionTime", "GameConfig.BLOCK_CUTSION_TIME", &BLOCK_CUTSION_TIME, &UI::OnValueChange_CutionTime},
    {"_cutionHeight", "GameConfig.BLOCK_CUTSION_HEIGHT", &BLOCK_CUTSION_HEIGHT,
     &UI::OnValueChange_CutionHeight},
    {"_cutionScale", "GameConfig.BLOCK_CUTSION_SCALE", &BLOCK_CUTSION_SCALE, &UI::OnValueChange_CutionScale},
    {"_blockCreateDelay", "GameConfig.BLOCK_SKIP_SLIDE_TIME", &BLOCK_SKIP_SLIDE_TIME,
     &UI::OnValueChange_CreateDelay},
};

// The flag is a reference to the setting itself, which is why even a const Switch can change it.
constexpr struct Switch {
    std::string_view control, key;
    bool& isOn;

    const char* Word() const { return isOn ? "On" : "Off"; }
} SWITCHES[] = {
    {"_testDealyText", "GameConfig.BLOCK_SLIDING_TIME_BASE_ENABLE", BLOCK_SLIDING_TIME_BASE_ENABLE},
    {"_testMoveLockText", "GameConfig.BLOCK_COMPOSITION_LOCK_ENABLE", BLOCK_COMPOSITION_LOCK_ENABLE},
    {"_testVelocityAlign", "GameConfig.BLOCK_VERTICAL_DOWN_ALIGN_ENABLE", BLOCK_VERTICAL_DOWN_ALIGN_ENABLE},
};

// Looked up at every call and used without a check, so a MainEngine has to be in the scene.
MainEngine& Engine()
{
    return *Scenes::FindComponent<MainEngine>();
}
} // namespace

void InGameTestModeUI::Fields(FieldList& f)
{
    f("_testFreemoveOnButton", _testFreemoveOnButton)("_testFreemoveOffButton", _testFreemoveOffButton);
    f("_testText", _testText)("_testImage", _testImage)("_testWindow", _testWindow);
}

// These strings do not follow when a method is renamed. The OnValueChange methods are absent
// because OnCreate attaches them directly from the table.
void InGameTestModeUI::Methods(MethodList& m)
{
    m("OnClickFreeMoveButton", &UI::OnClickFreeMoveButton);
    m("OnClickResetButton", &UI::OnClickResetButton);
    m("OnClickClearButton", &UI::OnClickClearButton);
    m("OnClickFailButton", &UI::OnClickFailButton);
    m("OnClickTestButton", &UI::OnClickTestButton);
    m("OnClickImageButton", &UI::OnClickImageButton);
    m("OptToggle", &UI::OptToggle);
    m("LoadOPTData", &UI::LoadOPTData);
    m("DelayModeToggle", &UI::DelayModeToggle);
    m("MoveLockToggle", &UI::MoveLockToggle);
    m("VelocityAlignToggle", &UI::VelocityAlignToggle);
}

// The name must exist below the test window and carry a T, as neither result is checked. A control
// renamed in the window must be renamed in the tables too.
template <class T> T& InGameTestModeUI::Control(std::string_view inName) const
{
    return *_testWindow->FindAnywhere(inName)->GetComponent<T>();
}

// What was set in an earlier stage still holds, and the controls say so.
void InGameTestModeUI::OnCreate()
{
    ShowFreeMove();
    for (const Knob& knob : KNOBS) {
        InputField& field = Control<InputField>(knob.control);
        // Filled before the handler is attached, so that showing a value does not count as a
        // change.
        field.SetTextSilently(knob.Get());
        field.Changed.Add(this, knob.onChanged);
    }
    for (const Switch& each : SWITCHES)
        Control<Label>(each.control).SetText(each.Word());
}

void InGameTestModeUI::Init()
{
    // With the map editor on, the texts, the image and the visibility stay as they are.
    if (INGAME_MAP_EDITOR)
        return;
    if (MrvBuildSettings::IsDev())
        return sceneObject().SetActive(false);
    SetTestText("");
    SetTestImage(nullptr);
    ShowFreeMove();
}

void InGameTestModeUI::SetTestText(std::string_view inText)
{
    if (_testText)
        _testText->SetText(inText);
}

// No sprite hides the whole image object, which is how Init starts out.
void InGameTestModeUI::SetTestImage(const Asset<Sprite>& inSprite)
{
    if (!_testImage)
        return;
    _testImage->SetSprite(inSprite);
    _testImage->sceneObject().SetActive(bool(inSprite));
}

// ---- Buttons

void InGameTestModeUI::OnClickFreeMoveButton()
{
    TestManager::It().ClickFreeMoveButton();
    if (!INGAME_MAP_EDITOR)
        ShowFreeMove();
}

void InGameTestModeUI::ShowFreeMove()
{
    // Exactly one of the two buttons is shown: the one that switches to the other mode.
    const bool isFree = TestManager::It().IsFreeSwapMode();
    _testFreemoveOnButton->SetActive(!isFree);
    _testFreemoveOffButton->SetActive(isFree);
}

void InGameTestModeUI::OnClickResetButton()
{
    // What the old stage left behind is cleared before Init sets up the new one; the opening step
    // follows as its callback.
    InGameManagerHandler::Clear(true);
    TestManager::It().Clear();
    if (GAME_MAIN_TESTER)
        StageDataManager::It().InitStageForTest();
    // The set-up leaves blocks and counters unseen until the opening display.
    InGame& stage = *Scenes::FindComponent<InGame>();
    stage.Init({&stage, &InGame::ProcessInitialStep});
}

void InGameTestModeUI::OnClickClearButton()
{
    // The closing part is a callback for the mission manager, not run here directly. In it the
    // result goes out, as QUIT, before the engine is closed.
    if (!INGAME_MAP_EDITOR)
        MissionManager::It().ClearStage({this, [] {
                                             InGameDataManager::It().SendStageResult(InGameDataManager::QUIT);
                                             Engine().CloseEngine();
                                         }});
}

void InGameTestModeUI::OnClickFailButton()
{
    // The handler for the keep-playing choice goes along as the callback.
    if (!INGAME_MAP_EDITOR)
        InGameFlowManager::It().FailGame(true, {&Engine(), &MainEngine::OnClickedKeepPlayingOnFailPopup});
}

void InGameTestModeUI::OnClickTestButton()
{
    Engine().OnTestButtonTouched();
}

void InGameTestModeUI::OnClickImageButton()
{
    TestManager::It().ChangeImageType();
}

void InGameTestModeUI::OptToggle()
{
    _testWindow->SetActive(!_testWindow->IsActiveSelf());
}

// ---- Knobs

void InGameTestModeUI::LoadOPTData()
{
    for (const Knob& knob : KNOBS) {
        // A key that was never stored gives back the present value, so that knob stays unchanged.
        const std::string text = Preferences::GetText(knob.key, knob.Get());
        knob.Set(text);
        Control<InputField>(knob.control).SetTextSilently(text);
    }
    for (const Switch& each : SWITCHES) {
        // Unlike a knob, a switch without a stored value does not keep its state but turns on. A
        // stored number other than 1 turns it off.
        each.isOn = Preferences::GetInt(each.key, 1) == 1;
        Control<Label>(each.control).SetText(each.Word());
    }
}

// The name must be one from the table, since the search result is used without a check.
void InGameTestModeUI::Store(std::string_view inKnob)
{
    const Knob& knob = *std::ranges::find(KNOBS, inKnob, &Knob::control);
    knob.Set(Control<InputField>(inKnob).GetText());
    // The value is read back from the variable, so the preferences get what the game uses and not
    // the typed text. Typing "abc" sets the variable to 0 and stores 0.
    Preferences::Set(knob.key, knob.Get());
}

void InGameTestModeUI::Flip(std::string_view inSwitch)
{
    // As in Store, the name has to be in the table.
    const Switch& flipped = *std::ranges::find(SWITCHES, inSwitch, &Switch::control);
    flipped.isOn = !flipped.isOn;
    // Stored as 1 or 0, which LoadOPTData compares with 1 to restore the state.
    Preferences::Set(flipped.key, int(flipped.isOn));
    Control<Label>(inSwitch).SetText(flipped.Word());
}
