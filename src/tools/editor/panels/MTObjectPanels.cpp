/*
 * Backs the panels that edit bunnies, drones, popcorn machines and warps at one place on the
 * board. Activate calls Open, which blanks the fields and sets _index, and then fills the fields
 * from the level's data; a drone or popcorn machine without data gets a new entry. From then on
 * each change handler reads its field through NumberIn, ignores a result below 0, and stores the
 * rest in the level. The warp panel instead keeps a copy of the warp's end and reports a new id to
 * its caller's callback. Bunnies also carry their number on to the goals.
 */
#include "tools/editor/panels/MTObjectPanels.h"
#include "puzzle/level/StageData.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTField.h"
#include "tools/editor/MTLogManager.h"
#include "tools/editor/MTPopupLayer.h"
#include "tools/editor/panels/MTMissionTypeSettingLayer.h"

COMPONENT(MTBushBunnySettingLayer);
COMPONENT(MTDroneSettingLayer);
COMPONENT(MTPopcornSettingLayer);
COMPONENT(MTWarpSettingLayer);

using Editor::Level;

namespace {
/// Below 0 for what is to be ignored.
int NumberIn(const InputField& inField)
{
    return MTText::CheckNumberValueValid(inField.GetText());
}

BushBunnyData& Bunnies()
{
    return Level().MissionObjectData.Edit().BushBunnyData.Edit();
}

std::vector<PopcornMachineData>& Machines()
{
    return Level().MissionObjectData.Edit().PopcornMachineDatas.Edit();
}

PopcornMachineData* MachineAt(int inIndex)
{
    // The pointer leads into the vector, so it must not be kept across CreateNewData, whose
    // push_back may move the entries.
    const auto found = std::ranges::find(Machines(), inIndex, &PopcornMachineData::Index);
    return found == Machines().end() ? nullptr : &*found;
}
} // namespace

void MTObjectPanel::Fields(FieldList& f)
{
    f("index", _txtIndex);
}

void MTObjectPanel::Open(int inIndex)
{
    // ClearData isn't virtual, so this is the base version. It blanks the input fields of a
    // derived panel too, but a label such as the bunnies' total is left to that panel's Activate.
    ClearData();
    sceneObject().SetActive(true);
    _index = inIndex;
    _txtIndex->SetText(Text::Format("Index : {0}", inIndex));
}

void MTObjectPanel::ClearData()
{
    _txtIndex->SetText("");
    for (const auto& field : sceneObject().GetComponentsBelow<InputField>())
        field->SetTextSilently("");
}

// ---- Bunnies

void MTBushBunnySettingLayer::Fields(FieldList& f)
{
    MTObjectPanel::Fields(f);
    f("existence", _inputFieldExistence)("randomSetting", _inputFieldRandomSetting)("total", _txtTotalCount);
}

void MTBushBunnySettingLayer::Methods(MethodList& m)
{
    m("OnExistenceValueChanged", &MTBushBunnySettingLayer::OnExistenceValueChanged);
    m("OnRandomSettingValueChanged", &MTBushBunnySettingLayer::OnRandomSettingValueChanged);
}

void MTBushBunnySettingLayer::Activate(int inIndex)
{
    Open(inIndex);
    const BushBunnyData& bunnies = Bunnies();
    _inputFieldExistence->SetTextSilently(bunnies.IsRandomSetting       ? ""
                                          : bunnies.HasBunnyAt(inIndex) ? "1"
                                                                        : "0");
    _inputFieldRandomSetting->SetTextSilently(
        std::to_string(bunnies.IsRandomSetting ? bunnies.BunnyCount : 0));
    ShowTotal();
}

void MTBushBunnySettingLayer::ClearData()
{
    MTObjectPanel::ClearData();
    _txtTotalCount->SetText("");
}

void MTBushBunnySettingLayer::OnExistenceValueChanged()
{
    const int number = NumberIn(*_inputFieldExistence);
    if (number < 0)
        return;
    // Existence is a yes or no, so a typed 4 is shown as 1 and counts as yes.
    if (number > 1)
        _inputFieldExistence->SetTextSilently("1");
    // Chosen bushes and a random number exclude each other; while the random one rules, nothing is
    // stored here.
    if (Bunnies().IsRandomSetting)
        return MTLogManager::It().LogError("Random property should be '0'");
    Bunnies().SetExistenceAt(_index, number > 0);
    OnBunniesChanged();
    MTLogManager::It().Log(Text::Format("Existence value has changed at {0}", _index));
}

void MTBushBunnySettingLayer::OnRandomSettingValueChanged()
{
    const int number = NumberIn(*_inputFieldRandomSetting);
    // A 0 while the bushes are chosen one by one is the value already shown, so it changes
    // nothing.
    if (number < 0 || (number == 0 && !Bunnies().IsRandomSetting))
        return;
    if (Bunnies().IsRandomSetting || Bunnies().BunnyIndice.empty()) {
        Bunnies().SetRandomSettingValue(number);
        OnBunniesChanged();
        return MTLogManager::It().Log("Random Setting value has changed");
    }
    // Holds number by value, since the answer may come after this method has returned. A no puts
    // back the 0 that Activate shows for chosen bushes; a yes blanks the existence field to match
    // random mode.
    const auto onAnswer = [=, this](bool isYes) {
        if (!isYes)
            return _inputFieldRandomSetting->SetTextSilently("0");
        _inputFieldExistence->SetTextSilently("");
        Bunnies().SetRandomSettingValue(number);
        OnBunniesChanged();
    };
    Editor::Questions().OpenTwoButtonPopup(
        "Are you sure to set the property to random?\n(existence data will be deleted)", {this, onAnswer});
}

void MTBushBunnySettingLayer::ShowTotal()
{
    const BushBunnyData& bunnies = Bunnies();
    _txtTotalCount->SetText(Text::Format(
        "Total Count : {0}", bunnies.IsRandomSetting ? bunnies.BunnyCount : int(bunnies.BunnyIndice.size())));
}

void MTBushBunnySettingLayer::OnBunniesChanged()
{
    ShowTotal();
    Editor::Goals().SetGoal(EBlockType::BUSH_BUNNY, Bunnies().BunnyCount);
}

// ---- Drones

void MTDroneSettingLayer::Fields(FieldList& f)
{
    MTObjectPanel::Fields(f);
    f("blockType", _ifBlockType)("blockCount", _ifBlockCount)("dropIndex", _ifDropIndex);
    f("dropBlockType", _ifDropBlockType)("order", _ifOrder);
}

void MTDroneSettingLayer::Methods(MethodList& m)
{
    m("OnBlockTypeValueChanged", &MTDroneSettingLayer::OnBlockTypeValueChanged);
    m("OnBlockCountValueChanged", &MTDroneSettingLayer::OnBlockCountValueChanged);
    m("OnDropIndexValueChanged", &MTDroneSettingLayer::OnDropIndexValueChanged);
    m("OnDropBlockTypeValueChanged", &MTDroneSettingLayer::OnDropBlockTypeValueChanged);
    m("OnDropOrderValueChanged", &MTDroneSettingLayer::OnDropOrderValueChanged);
}

void MTDroneSettingLayer::Activate(int inIndex)
{
    Open(inIndex);
    const DroneData* drone = Level().FacilityData->GetDroneBlockDataAt(inIndex);
    // The new entry has the defaults of DroneData, and the fields stay blank as Open left them.
    if (!drone)
        return Level().FacilityData.Edit().SetDroneBlockData({.Index = inIndex});
    _ifBlockType->SetTextSilently(std::to_string(drone->BlockType));
    _ifBlockCount->SetTextSilently(std::to_string(drone->BlockCount));
    _ifDropIndex->SetTextSilently(std::to_string(drone->DropIndex));
    _ifDropBlockType->SetTextSilently(std::to_string(drone->DropBlockType));
    _ifOrder->SetTextSilently(std::to_string(drone->Order));
}

DroneData MTDroneSettingLayer::Drone() const
{
    const DroneData* drone = Level().FacilityData->GetDroneBlockDataAt(_index);
    return drone ? *drone : DroneData{.Index = _index};
}

bool MTDroneSettingLayer::Take(const InputField& inField, int DroneData::*inValue, std::string_view inLogged)
{
    DroneData drone = Drone();
    // The number goes into a copy before it is checked; on a negative one the copy is dropped and
    // the level keeps its value.
    if ((drone.*inValue = NumberIn(inField)) < 0)
        return false;
    Level().FacilityData.Edit().SetDroneBlockData(drone);
    if (!inLogged.empty())
        MTLogManager::It().Log(inLogged);
    return true;
}

void MTDroneSettingLayer::OnBlockTypeValueChanged()
{
    if (!Take(*_ifBlockType, &DroneData::BlockType, "Block Type has changed"))
        return;
    // The new type must be stored first, so that this drone is in the count. If two others collect
    // the type, the count is 3 and its order becomes 2, as orders start at 0.
    _ifOrder->SetTextSilently(
        std::to_string(Level().FacilityData->HasDroneDataByType(Drone().BlockType) - 1));
    Take(*_ifOrder, &DroneData::Order, "");
}

void MTDroneSettingLayer::OnBlockCountValueChanged()
{
    Take(*_ifBlockCount, &DroneData::BlockCount, "Block Count has changed");
}

void MTDroneSettingLayer::OnDropIndexValueChanged()
{
    Take(*_ifDropIndex, &DroneData::DropIndex, "Drop Index has changed");
}

void MTDroneSettingLayer::OnDropBlockTypeValueChanged()
{
    Take(*_ifDropBlockType, &DroneData::DropBlockType, "Drop Block Type has changed");
}

void MTDroneSettingLayer::OnDropOrderValueChanged()
{
    // Read before Take overwrites it, because the drone that loses its rank needs it. With -1
    // there is no rank to hand over, and the new one is simply stored.
    const int before = Drone().Order;
    if (!Take(*_ifOrder, &DroneData::Order, "") || before == -1)
        return;
    const DroneData drone = Drone();
    // Ranks are compared only among drones of the same type. If this one goes from 0 to 2, the
    // other with 2 gets 0; if no other has 2, nothing more changes. The loop works on copies and
    // ends with the store, so it doesn't walk on through a list that SetDroneBlockData has
    // changed.
    for (DroneData other : Level().FacilityData->DroneDatas())
        if (other.Index != _index && other.BlockType == drone.BlockType && other.Order == drone.Order) {
            other.Order = before;
            return Level().FacilityData.Edit().SetDroneBlockData(other);
        }
}

// ---- Popcorn machines

void MTPopcornSettingLayer::Fields(FieldList& f)
{
    MTObjectPanel::Fields(f);
    f("popcornCount", _ifPopcornCount);
}

void MTPopcornSettingLayer::Methods(MethodList& m)
{
    m("OnPopcornCountValueChanged", &MTPopcornSettingLayer::OnPopcornCountValueChanged);
}

void MTPopcornSettingLayer::Activate(int inIndex)
{
    Open(inIndex);
    if (const PopcornMachineData* machine = MachineAt(inIndex))
        _ifPopcornCount->SetTextSilently(std::to_string(machine->PopcornCount));
    else
        CreateNewData();
}

void MTPopcornSettingLayer::CreateNewData()
{
    // Doesn't look for an existing entry, so call it only after Open has set _index and MachineAt
    // has found none, as Activate does. MachineAt would find only the first of two entries.
    Machines().push_back({_index, DEFAULT_POPCORN_COUNT});
    _ifPopcornCount->SetTextSilently(std::to_string(DEFAULT_POPCORN_COUNT));
}

void MTPopcornSettingLayer::OnPopcornCountValueChanged()
{
    const int number = NumberIn(*_ifPopcornCount);
    if (PopcornMachineData* machine = MachineAt(_index); machine && number >= 0) {
        machine->PopcornCount = number;
        MTLogManager::It().Log("Popcorn count has changed");
    }
}

// ---- Warps

void MTWarpSettingLayer::Fields(FieldList& f)
{
    MTObjectPanel::Fields(f);
    f("warpId", _ifWarpId);
}

void MTWarpSettingLayer::Methods(MethodList& m)
{
    m("OnWarpIdValueEnded", &MTWarpSettingLayer::OnWarpIdValueEnded);
}

void MTWarpSettingLayer::Activate(const MTWarpInfo& inEnd, OnValueChanged inOnValueChanged)
{
    Open(inEnd.lhsIndex);
    _end = inEnd;
    _onValueChanged = std::move(inOnValueChanged);
    _txtIndex->SetText(Text::Format("Index : {0}-{1}", inEnd.lhsIndex, inEnd.rhsIndex));
    _ifWarpId->SetTextSilently(std::to_string(inEnd.id));
    StartRoutine(Co_Focus());
}

// In this frame the press on the board would take it away again.
Routine MTWarpSettingLayer::Co_Focus()
{
    co_await NextFrame{};
    _ifWarpId->Focus();
}

void MTWarpSettingLayer::OnWarpIdValueEnded()
{
    const int id = NumberIn(*_ifWarpId);
    if (id < 0 || id == _end.id)
        return;
    // std::exchange updates _end and yields the old id in one step: going from 2 to 5 reports 2
    // and 5, and ending the edit again with 5 is stopped above.
    _onValueChanged(_end.lhsIndex, _end.rhsIndex, std::exchange(_end.id, id), id);
    MTLogManager::It().Log("Warp id has changed");
}
