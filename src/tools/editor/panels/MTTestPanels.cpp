/*
 * Lets a play test change ten tuning numbers and choose the items it starts with. The numbers go
 * straight into static values, so they hold for the whole program and are not part of a level. The
 * item buttons switch items on and off in InGameItemManager, and their labels are coloured from
 * the state it reports.
 */
#include "tools/editor/panels/MTTestPanels.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/cleaner/RobotCleaner.h"
#include "puzzle/testing/TestManager.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTLogManager.h"

COMPONENT(MTTestSettingLayer);
COMPONENT(MTTestUIForMaptool);

namespace {
// Must run from A to J without a gap, because OnValueChanged finds its entry by the letter: 'C' -
// 'A' is 2, the third entry.
constexpr std::pair<std::string_view, float*> VALUES[] = {
    {"A", &TestManager::TEST_VALUE_A}, {"B", &TestManager::TEST_VALUE_B}, {"C", &TestManager::TEST_VALUE_C},
    {"D", &TestManager::TEST_VALUE_D}, {"E", &TestManager::TEST_VALUE_E}, {"F", &TestManager::TEST_VALUE_F},
    {"G", &TestManager::TEST_VALUE_G}, {"H", &TestManager::TEST_VALUE_H}, {"I", &TestManager::TEST_VALUE_I},
    {"J", &TestManager::TEST_VALUE_J}};
}

void MTTestSettingLayer::Methods(MethodList& m)
{
    using Panel = MTTestSettingLayer;
    m("OnValueAChanged", &Panel::OnValueAChanged)("OnValueBChanged", &Panel::OnValueBChanged);
    m("OnValueCChanged", &Panel::OnValueCChanged)("OnValueDChanged", &Panel::OnValueDChanged);
    m("OnValueEChanged", &Panel::OnValueEChanged)("OnValueFChanged", &Panel::OnValueFChanged);
    m("OnValueGChanged", &Panel::OnValueGChanged)("OnValueHChanged", &Panel::OnValueHChanged);
    m("OnValueIChanged", &Panel::OnValueIChanged)("OnValueJChanged", &Panel::OnValueJChanged);
}

InputField& MTTestSettingLayer::FieldOf(std::string_view inLetter) const
{
    // Each letter needs an object of that name with an InputField; the result is used without a
    // test.
    return *sceneObject().FindAnywhere(inLetter)->GetComponent<InputField>();
}

void MTTestSettingLayer::OnShow()
{
    // A shows the cleaner's range rather than TEST_VALUE_A, as that is the value in force before
    // anybody has typed one.
    for (const auto& [letter, value] : VALUES)
        FieldOf(letter).SetTextSilently(
            Text::FromNumber(letter == "A" ? RobotCleaner::RED_CLEANER_REMOVAL_RANGE : *value));
}

void MTTestSettingLayer::OnValueChanged(std::string_view inLetter)
{
    const auto number = Text::ToFloat(FieldOf(inLetter).GetText());
    // A text that is no number, such as one half typed, leaves the old value in use.
    if (!number)
        return;
    *VALUES[inLetter[0] - 'A'].second = *number;
    // A is stored twice: as a test value like the others, and as the range the cleaner works with.
    if (inLetter == "A")
        RobotCleaner::RED_CLEANER_REMOVAL_RANGE = *number;
    MTLogManager::It().Log(Text::Format("{0} value's changed :: {1}", inLetter, *number));
}

// ---- Items

void MTTestUIForMaptool::Methods(MethodList& m)
{
    m("OnItemButtonTouched", &MTTestUIForMaptool::OnItemButtonTouched);
}

void MTTestUIForMaptool::OnItemButtonTouched(int inItemId)
{
    InGameItemManager& items = InGameItemManager::It();
    items.IsEquipped(inItemId) ? items.UnequipPassiveItem(inItemId) : items.EquipPassiveItem(inItemId);
    // The state is asked for again after the switch, so the colour shows what the manager now
    // holds and not what the click intended.
    SetButtonTextColor(GetButtonByItemId(inItemId), items.IsEquipped(inItemId) ? Editor::RED : Editor::WHITE);
}

void MTTestUIForMaptool::Clear()
{
    // Items and labels are reset together, which keeps the colours in step with what is equipped.
    for (const int item : ITEMS) {
        InGameItemManager::It().UnequipPassiveItem(item);
        SetButtonTextColor(GetButtonByItemId(item), Editor::WHITE);
    }
}

Ref<Button> MTTestUIForMaptool::GetButtonByItemId(int inItemId) const
{
    // Item 3001 belongs to the child named "BTN_item_3001".
    const auto button = sceneObject().Find(Text::Format("BTN_item_{0}", inItemId));
    return button ? button->GetComponent<Button>() : nullptr;
}

void MTTestUIForMaptool::SetButtonTextColor(const Ref<Button>& inButton, Color inColor)
{
    // Without a button or a label nothing is coloured, so callers may pass on the result of
    // GetButtonByItemId untested.
    if (const auto label = inButton ? inButton->sceneObject().GetComponentBelow<Label>() : nullptr)
        label->SetColor(inColor);
}
