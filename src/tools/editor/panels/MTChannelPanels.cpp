/*
 * Edits the channels of a level: waterways, which are ordered paths of cells, and gullies, which
 * are looked up by their set of cells. A waterway is either walked out from one painted tile or
 * typed as a list; both routes pass through the question whether a closed path is circular, and
 * both end in `AddData` on the level's own entry. The panel remembers only the place of the held
 * waterway in the level's list. A change goes into the level first and the pads are updated after
 * it, because `UpdatePads` asks the level which cells are still channels.
 */
#include "tools/editor/panels/MTChannelPanels.h"
#include "foundation/helpers/StringHelper.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/water/GullyPainter.h"
#include "puzzle/rules/BoardTileManager.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTField.h"
#include "tools/editor/MTLogManager.h"
#include "tools/editor/MTPopupLayer.h"
#include "tools/editor/board/MTCellController.h"

COMPONENT(MTWaterwaySettingLayer);
COMPONENT(MTGullySettingLayer);
COMPONENT(MTFloatingObjectLayer);

using Editor::Level;
using Path = MTWaterwaySettingLayer::Path;

namespace {
// Its result is always false, so that a check can log its reason and fail in one return statement.
template <class... Args> bool Refuse(std::string_view inWhy, const Args&... inValues)
{
    MTLogManager::It().LogError(Text::Format(inWhy, inValues...));
    return false;
}

// Empty text fails without a message, since a field is empty for a moment while its number is
// being replaced. "x" is logged with the first text, "2" with the second.
bool IsZeroOrOne(std::string_view inText, std::string_view inNoNumber, std::string_view inOtherNumber)
{
    const auto number = Text::ToInt(inText);
    return number == 0 || number == 1 ||
           (!inText.empty() && Refuse(number ? inOtherNumber : inNoNumber, inText));
}

// Two connected cells always have neighbouring ends, so a ring needs at least three cells.
bool IsRing(const Path& inPath)
{
    return inPath.size() > 2 && IndexUtil::IsCrossAdjacentIndex(inPath.front(), inPath.back());
}

// A path that is no ring is answered with false at once, before this returns. For a ring the
// answer comes from the popup, so callers put all that depends on it into the callback.
void AskIfCircular(const Path& inPath, Callback<bool> inOnAnswer)
{
    IsRing(inPath) ? Editor::Questions().OpenTwoButtonPopup("Is circular\nwaterway?", inOnAnswer)
                   : inOnAnswer(false);
}

/// Pads stay only where a channel still runs: while "12" was being typed, the path has led over cell 1.
void UpdatePads(const Path& inPath)
{
    for (const int index : inPath) {
        const bool isChannel =
            Level().GetWaterwayData(index) || EBoardTileTypeUtil::IsGully(Level().GetBoardDataAt(index));
        // The removal comes before the cell is redrawn below, so that the cell is given what the
        // level holds now.
        if (!isChannel)
            Level().FloatingData.Edit().Remove(index);
        if (IsCell(index))
            Editor::Cells().GetBoardCellAt(index).SetFloatingObject(Level().GetFloatingObjectDataAt(index));
    }
}
} // namespace

// ---- The waterway that is held

void MTWaterwaySettingLayer::Fields(FieldList& f)
{
    f("way", _inputFieldWay)("dependentOnRain", _inputFieldIsDependentOnRain)("set", _buttonSet);
}

void MTWaterwaySettingLayer::Methods(MethodList& m)
{
    using Panel = MTWaterwaySettingLayer;
    m("OnWayValueChanged", &Panel::OnWayValueChanged)("OnWayValueEnd", &Panel::OnWayValueEnd);
    m("OnIsDependentOnRainValueChanged", &Panel::OnIsDependentOnRainValueChanged);
    m("OnSetButtonClicked", &Panel::OnSetButtonClicked);
}

// Without a waterway at the cell the fields are emptied first. They stay empty if the tiles give
// no path, or until the question about a ring is answered.
void MTWaterwaySettingLayer::Activate(int inIndex)
{
    sceneObject().SetActive(true);
    Hold(Level().GetWaterwayData(inIndex));
    ShowHeld();
    if (!_held)
        CreateNewWaterWay(inIndex);
}

void MTWaterwaySettingLayer::ModifyDetailInfo(int inIndex)
{
    // Switches only from one held waterway to another. A cell of the held one, or one without a
    // waterway, leaves the choice as it is and just refreshes the fields.
    if (_held && !Held()->IsWaterwayIndex(inIndex) && IsWaterWayIndex(inIndex))
        Hold(Level().GetWaterwayData(inIndex));
    ShowHeld();
}

void MTWaterwaySettingLayer::ClearData()
{
    _held.reset();
    ShowHeld();
}

// Looked up anew for each use. Don't keep the pointer while waterways are added or removed, as the
// entries can move.
WaterwayData* MTWaterwaySettingLayer::Held() const
{
    return _held ? &Level().WaterwayDataList.Edit().at(*_held) : nullptr;
}

// The place is the distance from the start of the list, so the pointer must be null or point into
// the level's list itself, not at a copy.
void MTWaterwaySettingLayer::Hold(const WaterwayData* inWay)
{
    _held = inWay ? std::optional<size_t>(inWay - Level().WaterwayDataList->data()) : std::nullopt;
}

void MTWaterwaySettingLayer::ShowHeld()
{
    _inputFieldWay->SetTextSilently(_held ? Held()->ToStringWay() : "");
    _inputFieldIsDependentOnRain->SetTextSilently(_held ? Held()->ToStringIsDependentRain() : "");
}

// The path is copied first because the entry is gone when the pads are updated. The place is
// forgotten as well: after the removal it would mean the next waterway, or none. The text in the
// fields is left alone.
void MTWaterwaySettingLayer::RemoveHeld()
{
    if (!_held)
        return;
    const Path path = Held()->Way;
    Level().RemoveWaterwayData(Held());
    _held.reset();
    UpdatePads(path);
    Editor::Cells().DrawChannels();
}

// It also holds what it finds, so `Held()` can be used after a result that isn't null.
WaterwayData* MTWaterwaySettingLayer::GetCurrentModifyingData(int inIndex)
{
    if (!_held)
        Hold(Level().GetWaterwayData(inIndex < 0 ? GetWaterwayIndexAt(0) : inIndex));
    return Held();
}

int MTWaterwaySettingLayer::GetWaterwayIndexAt(int inPosition) const
{
    const auto items = MTText::ItemsOf(_inputFieldWay->GetText());
    // A negative position turns into a huge `size_t` and fails the same bounds check. An item that
    // is no number gives -1 too.
    return size_t(inPosition) < items.size() ? Text::ToInt(items[inPosition]).value_or(-1) : -1;
}

bool MTWaterwaySettingLayer::IsWaterWayIndex(int inIndex)
{
    return Level().GetWaterwayData(inIndex);
}

// ---- From the painted tiles

void MTWaterwaySettingLayer::CreateNewWaterWay(int inIndex)
{
    // An empty path ends here without a message: the cell has no free neighbour, or more than two.
    const Path path = DetectWaterway(inIndex);
    if (IsRing(path))
        MTLogManager::It().Clear();
    if (!path.empty())
        AskIfCircular(path, {this, [=, this](bool isCircular) { AddWaterway(inIndex, path, isCircular); }});
}

// In a row painted from 10 to 13, a click on 11 finds 10 and 12. The path starts as 10, 11, the
// walk from 10 finds nothing more, then 12 is added and the walk from there adds 13. With a single
// neighbour only one of the two steps runs: a smaller one goes to the front, a larger one to the
// back.
Path MTWaterwaySettingLayer::DetectWaterway(int inIndex)
{
    Path around = GetAroundIndice(inIndex, {});
    if (around.empty() || around.size() > 2)
        return {};
    std::ranges::sort(around);
    Path path = {inIndex};
    if (around.size() == 2 || around.front() < inIndex) {
        path.insert(path.begin(), around.front());
        AddWaterwayIndex(around.front(), path, true);
    }
    // The walk from the smaller neighbour may have come round to the other one.
    if (std::ranges::count(path, around.back()) == 0 && !IsRing(path)) {
        path.push_back(around.back());
        AddWaterwayIndex(around.back(), path, false);
    }
    return path;
}

// The paint is read from the editor's cells, but whether a cell is already taken is read from the
// level.
Path MTWaterwaySettingLayer::GetAroundIndice(int inIndex, const Path& inExclude)
{
    Path around;
    IndexUtil::GetCross4Indice(inIndex, around, inExclude);
    std::erase_if(around, [](int index) {
        return !EBoardTileTypeUtil::IsWaterway(Editor::Cells().GetBoardCellAt(index).Type()) ||
               IsWaterWayIndex(index);
    });
    return around;
}

// The path must already contain the starting cell, otherwise the walk would turn back to it. Each
// step adds a cell that is then excluded, so the walk ends, at a dead end or at a fork.
void MTWaterwaySettingLayer::AddWaterwayIndex(int inIndex, Path& ioPath, bool isAtFront)
{
    for (Path next = GetAroundIndice(inIndex, ioPath); next.size() == 1;
         next = GetAroundIndice(next[0], ioPath))
        ioPath.insert(isAtFront ? ioPath.begin() : ioPath.end(), next[0]);
}

void MTWaterwaySettingLayer::AddWaterway(int /*inIndex*/, const Path& inPath, bool isCircular)
{
    Hold(&Level().AddWaterwayData({}));
    Held()->AddData(inPath, isCircular);
    // Only a first value: a new waterway depends on rain if the level has a rainy turn, and the
    // field can change it later.
    Held()->IsDependentOnRain = Level().WeatherData->hasRainyTurn();
    ModifyBoardCellShape(inPath, isCircular);
    ShowHeld();
    // The label is also the state that `OnSetButtonClicked` reads, so the next click reverses the
    // path.
    _buttonSet->SetText("Rev.");
    UpdatePads(inPath);
    MTLogManager::It().Log(
        Text::Format("Detected waterway path : {0}\nClick the Rev. button if you want to reverse the path.",
                     Held()->ToStringWay()));
}

void MTWaterwaySettingLayer::ModifyBoardCellShape(const Path& inPath, bool isCircular)
{
    Editor::Cells().DrawWaterway(inPath, isCircular);
}

// ---- From the fields

void MTWaterwaySettingLayer::OnWayValueChanged()
{
    // The text before this key may have looked like a ring, and raised the question below.
    Editor::Questions().Clear();
    // Connection isn't checked yet, because a half-typed number often lies elsewhere: 12 begins as
    // 1. A path of valid cells goes into the level with each change. Empty text stops here and
    // leaves the waterway until the editing ends.
    if (!CheckWayValueValid(_inputFieldWay->GetText(), false))
        return;
    const Path path = MTText::NumbersIn(_inputFieldWay->GetText());
    AskIfCircular(path, {this, [=, this](bool isCircular) {
                             // The question has ended the editing, and `OnWayValueEnd` has removed the
                             // waterway if the path is wrong: the answer must not make it again.
                             if (!IsRing(path) || CheckWayValueValid(MTText::ListOf(path), true))
                                 ChangeWaterwayData(path, isCircular);
                         }});
}

void MTWaterwaySettingLayer::ChangeWaterwayData(const Path& inPath, bool isCircular)
{
    if (!_held)
        Hold(&Level().AddWaterwayData({}));
    // Copied before `AddData` replaces it. The old cells are updated too, so that a pad on a cell
    // that the path has left is taken away.
    const Path before = Held()->Way;
    Held()->AddData(inPath, isCircular);
    UpdatePads(before);
    UpdatePads(inPath);
    Editor::Cells().DrawChannels();
    MTLogManager::It().Log(Text::Format("waterway path is {0}", _inputFieldWay->GetText()));
}

// Empty text counts as wrong as well, so emptying the field and leaving it removes the waterway.
void MTWaterwaySettingLayer::OnWayValueEnd()
{
    if (!CheckWayValueValid(_inputFieldWay->GetText(), true))
        RemoveHeld();
}

// Stops at the first wrong item. With the connection check on, a number outside the board that
// follows a valid cell is reported as not connected, since that test comes before `IsCell`. Empty
// text gives false without a message.
bool MTWaterwaySettingLayer::CheckWayValueValid(std::string_view inText, bool checksAdjacency)
{
    const auto items = MTText::ItemsOf(inText);
    int previous = 0;
    for (size_t place = 0; place < items.size(); ++place) {
        const auto index = Text::ToInt(items[place]);
        if (!index)
            return Refuse("waterway value is wrong at {0}", place);
        // The lower bound keeps a difference from `previous` within an int; a huge positive number
        // can't overflow it, as `previous` is a valid cell.
        if (checksAdjacency && place > 0 &&
            !IndexUtil::IsCrossAdjacentIndex(previous, std::max(*index, -CELL_COUNT)))
            return Refuse("waterway path is NOT connected : {0} -> {1}", previous, *index);
        if (!IsCell(*index))
            return Refuse("waterway value - {0} is wrong at index {1}", *index, place);
        previous = *index;
    }
    return !items.empty();
}

void MTWaterwaySettingLayer::OnIsDependentOnRainValueChanged()
{
    const std::string& text = _inputFieldIsDependentOnRain->GetText();
    // The text is checked first, so that a wrong value doesn't change which waterway is held.
    if (!CheckIsDependentRainValueValid(text) || !GetCurrentModifyingData(-1))
        return;
    Held()->IsDependentOnRain = Text::ToInt(text) == 1;
    MTLogManager::It().Log("Raining dependency saved");
}

bool MTWaterwaySettingLayer::CheckIsDependentRainValueValid(std::string_view inText)
{
    return IsZeroOrOne(inText, "Raining dependency is wrong at {0}",
                       "0 or 1 is only allowed at raining dependency");
}

// The label decides: "Rev." reverses 3, 4, 5 into 5, 4, 3 and turns into "Reset"; with any other
// label the click removes the waterway and empties the path. The label changes even when nothing
// is held.
void MTWaterwaySettingLayer::OnSetButtonClicked()
{
    if (_buttonSet->GetText() != "Rev.") {
        RemoveHeld();
        return _inputFieldWay->SetTextSilently("");
    }
    _buttonSet->SetText("Reset");
    if (!_held)
        return;
    _inputFieldWay->SetTextSilently(StringHelper::ListToString(Held()->Reverse(), ", "));
    // The pads stay on their cells.
    std::ranges::reverse(Held()->FloatingWay);
    Editor::Cells().DrawChannels();
    MTLogManager::It().Log(Text::Format("Reversed waterway path : {0}", _inputFieldWay->GetText()));
}

// ---- Gullies

void MTGullySettingLayer::Fields(FieldList& f)
{
    f("startWithWater", _inputFieldStartWithWater);
}

void MTGullySettingLayer::Methods(MethodList& m)
{
    m("OnStartWithWaterValueChanged", &MTGullySettingLayer::OnStartWithWaterValueChanged);
}

// The types must be copied before `Detect` runs. A gully that the level doesn't know yet is added
// at once, even if its field is never touched.
void MTGullySettingLayer::Activate(int inIndex)
{
    sceneObject().SetActive(true);
    // The finder asks the manager, which knows nothing of a level that was loaded or played.
    for (int index = 0; index < CELL_COUNT; ++index)
        BoardTileManager::It().SetTypeAt(index, Level().GetBoardDataAt(index));
    _indice = StaticWayFinder::Detect(inIndex);
    const GullyData* known = Level().GetGullyData(_indice);
    const GullyData& gully = known ? *known : Level().AddGullyIndice(_indice);
    _inputFieldStartWithWater->SetTextSilently(gully.StartWithWater ? "1" : "0");
    ModifyBoardCellShape(_indice);
}

void MTGullySettingLayer::ClearData()
{
    _inputFieldStartWithWater->SetTextSilently("");
    _indice.clear();
}

void MTGullySettingLayer::OnStartWithWaterValueChanged()
{
    const std::string& text = _inputFieldStartWithWater->GetText();
    if (!CheckStartWithWaterValueValid(text))
        return;
    // Looked up by its cells on each change, so no pointer into the level is kept between two
    // events.
    GullyData* gully = Level().GetGullyData(_indice);
    if (!gully)
        return MTLogManager::It().LogError("Please double click the gully again you want to set");
    gully->StartWithWater = Text::ToInt(text) == 1;
    ModifyBoardCellShape(_indice);
    MTLogManager::It().Log("Data saved");
}

bool MTGullySettingLayer::CheckStartWithWaterValueValid(std::string_view inText)
{
    return IsZeroOrOne(inText, "StartWithWater value is wrong at {0}",
                       "0 or 1 is only allowed at StartWithWater");
}

// Cells that the level has no gully for are drawn as if they started without water.
void MTGullySettingLayer::ModifyBoardCellShape(const std::vector<int>& inIndice)
{
    const GullyData* gully = Level().GetGullyData(inIndice);
    Editor::Cells().DrawGully(inIndice, gully && gully->StartWithWater);
}
