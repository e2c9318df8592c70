/*
 * Turns a level's general settings and goals into texts for the input fields, and the edited texts
 * back into level data. Filling goes through InitDataWithStageData or OnShow; saving starts with
 * SaveSetting, which runs its checks in a fixed order and stops at the first refusal. Goals take a
 * different path: a finished goal text is read by SaveGoals into the editor's shared goal list,
 * and SaveSetting has that list saved after it has emptied the level's mission data. Blocks, board
 * tiles and hidden objects share one range of keys, told apart by the offsets 0, TILES and HIDDEN.
 */
#include "tools/editor/panels/MTSettingLayer.h"
#include "base/DateTime.h"
#include "puzzle/level/StageData.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTField.h"
#include "tools/editor/MTLogManager.h"
#include "tools/editor/MapToolHandler.h"
#include "tools/editor/panels/MTObjectSettingLayer.h"
#include "tools/editor/panels/MTTestPanels.h"

COMPONENT(MTSettingLayer);

using Editor::Level;

namespace {
constexpr int TILES = MissionData::TYPE_BOARD_TILE_DELTA, HIDDEN = MissionData::TYPE_HIDDEN_OBJ_DELTA;

// Gives false after logging, so that a check can end in `|| Refuse(...)` and pass the failure on
// in one expression.
bool Refuse(std::string_view inWhy)
{
    MTLogManager::It().LogError(inWhy);
    return false;
}

// Writes outValue only when the text is a whole number; otherwise the target keeps its value and
// the log names the field. T(...) converts the number to the target's own type.
template <class T> bool Read(const InputField& inField, std::string_view inName, T& outValue)
{
    const auto number = Text::ToInt(inField.GetText());
    if (number)
        outValue = T(*number);
    return number || Refuse(Text::Format("{0} is wrong pattern", inName));
}

/// The goals of one kind, whose keys begin at inDelta. Those before a wrong one stay written.
bool SaveGoals(std::string_view inText, int inDelta, std::string_view inKind)
{
    if (inText.empty())
        return true;
    // With an offset of 0, "1:20,301:5:2" gives the items "1:20" and "301:5:2", and the second
    // splits into 301, 5 and 2. A part that is no number becomes an empty optional, so it must be
    // tested before it is used.
    for (const std::string& item : Text::Split(inText, ',')) {
        std::vector<std::optional<int>> parts;
        for (const std::string& part : Text::Split(item, ':'))
            parts.push_back(Text::ToInt(part));
        // Key and count must both be numbers. The last test keeps inDelta + key from overflowing
        // an int further down.
        const bool isRead = parts.size() >= 2 && parts[0] && parts[1] && *parts[0] <= INT32_MAX - inDelta;
        // isRead comes first because parts[0] may only be dereferenced once it is known to hold a
        // number. A third part is a limit only for trigger blocks, and only when there are exactly
        // three parts.
        const bool hasMost =
            isRead && inDelta == 0 && EBlockTypeUtil::IsTriggerBlock(*parts[0]) && parts.size() == 3;
        if (!isRead || (hasMost && !parts[2]))
            return Refuse(Text::Format("mission type ( {0} ) is not right pattern", inKind));
        // Only block keys are tested here, as they carry no offset. This refusal writes no log
        // line.
        if (inDelta == 0 && !EBlockTypeUtil::IsMissionType(*parts[0]))
            return false;
        if (hasMost)
            Level().MissionData.Edit().SetMaxBlockCount(*parts[0], *parts[2]);
        // The offset keeps the kinds apart in the one list: tile 3 is stored as TILES + 3 and
        // cannot collide with block 3.
        Editor::Goals().SetGoal(inDelta + *parts[0], *parts[1], false);
    }
    return true;
}
} // namespace

MTLayerManager& MTLayerManager::It()
{
    // Made at the first call, so a panel can register itself without depending on the order in
    // which static objects are set up.
    static MTLayerManager manager;
    return manager;
}

void MTSettingLayer::Fields(FieldList& f)
{
    f("stageName", stageName)("stageMode", stageMode)("turnCount", turnCount)("timeSec", timeSec);
    f("boardSize", boardSize)("normalBlocks", normalBlocks)("tutorialId", _tutorialId);
    f("blockTypes", blockTypes)("boardTileTypes", boardTileTypes)("hiddenObjTypes", _hiddenObjTypes);
    f("items", _itemEnableIndice)("rainyTurn", _weatherLayer);
}

void MTSettingLayer::Methods(MethodList& m)
{
    m("OnMissionBlockValueEnded", &MTSettingLayer::OnMissionBlockValueEnded);
    m("OnMissionBoardValueEnded", &MTSettingLayer::OnMissionBoardValueEnded);
    m("OnMissionHiddenObjValueEnded", &MTSettingLayer::OnMissionHiddenObjValueEnded);
}

void MTSettingLayer::OnCreate()
{
    // The panel created last is the one that others find.
    MTLayerManager::It().MTSettingLayer = this;
    // The handler keeps the field rather than its place; OnItemEnableIndiceChanged looks the place
    // up, and with it the item.
    for (const Ref<InputField>& field : _itemEnableIndice)
        field->Changed.Add(this, [=, this](const std::string&) { OnItemEnableIndiceChanged(field); });
}

// At its first showing there is no level of the editor's yet.
void MTSettingLayer::OnShow()
{
    if (!Editor::Root().IsReady())
        return;
    // True has the hidden objects counted on the board instead of taken from the mission data.
    SetMissionBlockTypeCount(Level(), true);
    SetItemEnableIndice(Level());
}

void MTSettingLayer::InitDataWithStageData()
{
    const StageData& level = Level();
    // A copy, so the filter below doesn't remove types from the level itself.
    std::vector<int> colours = level.GetPossibleBlockTypes();
    std::erase_if(colours, std::not_fn(EBlockTypeUtil::IsNormalBlock));
    // A level without a name shows its index. Saving then stores that text as its name: level 12
    // becomes "12".
    stageName->SetTextSilently(level.StageName.empty() ? std::to_string(level.StageIndex) : level.StageName);
    stageMode->SetTextSilently(std::to_string(int(level.StageMode)));
    turnCount->SetTextSilently(std::to_string(level.TurnCount));
    // SetTime reads this field back as a whole number, so the seconds are shown rounded: 59.6
    // appears as 60.
    timeSec->SetTextSilently(Text::FromNumber(std::round(level.TimeSec)));
    boardSize->SetTextSilently(Text::Format("{0}x{1}", level.ROW_COUNT, level.COL_COUNT));
    _tutorialId->SetTextSilently(std::to_string(level.TutorialId));
    normalBlocks->SetTextSilently(MTText::ListOf(colours));
    SetMissionBlockTypeCount(level, false);
    SetItemEnableIndice(level);
    _weatherLayer->SetRainyData(level);
    Editor::Panels().ActivateLayer(EMTObjectSettingType::MISSION_TYPE_SETTING);
}

void MTSettingLayer::SetDefaultMissionType()
{
    Editor::Goals().AddData(EBlockType::NORMAL_7, 1);
}

// ---- Saving

bool MTSettingLayer::SaveSetting()
{
    // A field still in use has to finish first, because its handler may change the goals that are
    // checked and saved below.
    MTField::EndEditing();
    // What was just typed may have raised a question, and counts only when that is answered.
    if (Editor::IsAsking())
        return false;
    if (!(SetMode() && SetTutorialId() && SetStageNo() && SetTurnCount() && SetTime() && SetBoardSize()))
        return false;
    // This happens before the check for a goal, so the block types are replaced even when that
    // check makes the saving fail.
    AddBlockType(normalBlocks->GetText());
    if (!SaveMissionType())
        return false;
    // Emptied only after all checks have passed, so a refusal leaves the old goals in place. It
    // must come before the goal list is saved, or goals that were taken off the list would stay
    // behind.
    Level().MissionData.Clear();
    SaveMissionTypeCount();
    return true;
}

bool MTSettingLayer::SetMode()
{
    return Read(*stageMode, "MODE", Level().StageMode);
}

bool MTSettingLayer::SetTutorialId()
{
    return Read(*_tutorialId, "Tutorial ID", Level().TutorialId);
}

bool MTSettingLayer::SetStageNo()
{
    // An empty name is replaced by the current date and time, in the field as well as in the
    // level, so this step cannot fail.
    if (stageName->GetText().empty())
        stageName->SetTextSilently(DateTime::Now().ToText("yyyy-MM-dd-HH-mm-ss"));
    Level().StageName = stageName->GetText();
    return true;
}

bool MTSettingLayer::SetTurnCount()
{
    return Read(*turnCount, "TURN COUNT", Level().TurnCount);
}

bool MTSettingLayer::SetTime()
{
    return Read(*timeSec, "TIME", Level().TimeSec);
}

bool MTSettingLayer::SetBoardSize()
{
    const auto sides = Text::Split(boardSize->GetText(), 'x');
    // A side that is no number gives an empty optional, which equals no size and is therefore
    // refused too. Rows come before columns, as InitDataWithStageData writes them.
    return (sides.size() == 2 && Text::ToInt(sides[0]) == StageData::ROW_COUNT &&
            Text::ToInt(sides[1]) == StageData::COL_COUNT) ||
           Refuse("BOARD SIZE is wrong pattern");
}

void MTSettingLayer::AddBlockType(std::string_view inText)
{
    // Cleared first, so the text is the whole list and not an addition to it.
    Level().ClearPossibleBlockType();
    for (const int type : MTText::NumbersIn(inText))
        Level().AddPossibleBlockType(type);
}

bool MTSettingLayer::SaveMissionType()
{
    // Bunnies on their own are enough. Otherwise the shared goal list needs at least one entry,
    // and only when both are missing is the refusal logged.
    return HasMissionObjectData() || Editor::Goals().GetMissionTypeCount() > 0 ||
           Refuse("Mission type is not defined");
}

bool MTSettingLayer::HasMissionObjectData()
{
    return Level().MissionObjectData->BushBunnyData->BunnyCount > 0;
}

void MTSettingLayer::SaveMissionTypeCount()
{
    Editor::Goals().SaveData();
}

// ---- Goals

void MTSettingLayer::SetMissionBlockTypeCount(const StageData& inLevel, bool onEnable)
{
    std::string blocks, tiles, hidden;
    for (const auto& [key, count] : inLevel.MissionData->GetItems()) {
        // The highest offset is tested first, since a hidden object's key would also pass the test
        // for tiles.
        if (key >= HIDDEN)
            AppendTypeCount(hidden, key - HIDDEN, count);
        else if (key >= TILES)
            AppendTypeCount(tiles, key - TILES, count);
        else
            AppendTypeCount(blocks, key, count);
        // The limit has to follow its own count before the next item is appended: "301:5" becomes
        // "301:5:2", the form that SaveGoals reads. Blocks without a limit keep two parts.
        if (const int most = inLevel.MissionData->GetMaxBlockCount(key); key < TILES && most > 0)
            blocks += Text::Format(":{0}", most);
    }
    blockTypes->SetTextSilently(blocks);
    boardTileTypes->SetTextSilently(tiles);
    onEnable ? SetHiddenBlockTypeCountByBoard(inLevel) : _hiddenObjTypes->SetTextSilently(hidden);
}

void MTSettingLayer::SetHiddenBlockTypeCountByBoard(const StageData& inLevel)
{
    std::vector<MTMissionTypeTableInfo> rows;
    MTMissionTypeSettingLayer::SetHiddenBlockTypeCountByBoard(rows, inLevel);
    std::string text;
    // The rows carry keys with the offset; the field shows them without it, and SaveGoals adds it
    // again.
    for (const MTMissionTypeTableInfo& row : rows)
        AppendTypeCount(text, row.type - HIDDEN, row.count);
    _hiddenObjTypes->SetTextSilently(text);
}

void MTSettingLayer::AppendTypeCount(std::string& ioText, int inType, int inCount)
{
    MTText::Append(ioText, Text::Format("{0}:{1}", inType, inCount));
}

void MTSettingLayer::OnMissionBlockValueEnded()
{
    SaveMissionTypeInfo(blockTypes->GetText());
}

void MTSettingLayer::OnMissionBoardValueEnded()
{
    SaveMissionBoardTypeInfo(boardTileTypes->GetText());
}

void MTSettingLayer::OnMissionHiddenObjValueEnded()
{
    SaveMissionHiddenObjTypeInfo(_hiddenObjTypes->GetText());
}

bool MTSettingLayer::SaveMissionTypeInfo(std::string_view inText)
{
    // A wrong block text ends here, and the bunny goal is then not renewed.
    if (!SaveMissionBlockData(inText))
        return false;
    SaveMissionObjectData();
    return true;
}

bool MTSettingLayer::SaveMissionBlockData(std::string_view inText)
{
    const bool isSaved = SaveGoals(inText, 0, "BLOCKS");
    // An empty text has changed no goal, so it counts as a success but isn't logged.
    if (isSaved && !inText.empty())
        MTLogManager::It().Log("mission type(BLOCKS)'s changed");
    return isSaved;
}

void MTSettingLayer::SaveMissionObjectData()
{
    // This runs after the block text has been read, so for BUSH_BUNNY the count from the level's
    // own data is set last, whatever the text said.
    if (const auto& bunnies = Level().MissionObjectData->BushBunnyData)
        Editor::Goals().SetGoal(EBlockType::BUSH_BUNNY, bunnies->BunnyCount, false);
}

bool MTSettingLayer::SaveMissionBoardTypeInfo(std::string_view inText)
{
    return SaveGoals(inText, TILES, "BoardTiles");
}

bool MTSettingLayer::SaveMissionHiddenObjTypeInfo(std::string_view inText)
{
    return SaveGoals(inText, HIDDEN, "HiddenObj");
}

// ---- Items

void MTSettingLayer::SetItemEnableIndice(const StageData& inLevel)
{
    // Field and item are matched by position alone, so there must not be more fields than ITEMS
    // has entries, and their order must agree.
    for (size_t place = 0; place < _itemEnableIndice.size(); ++place)
        SetItemEnableIndice(*_itemEnableIndice[place],
                            inLevel.GetItemEnableIndice(MTTestUIForMaptool::ITEMS[place]));
}

void MTSettingLayer::SetItemEnableIndice(InputField& outField, const std::vector<int>* inIndice)
{
    // Null means that the level has no list for this item; the field is then emptied.
    outField.SetTextSilently(inIndice ? MTText::ListOf(*inIndice) : "");
}

void MTSettingLayer::OnItemEnableIndiceChanged(Ref<InputField> inField)
{
    const auto found = std::ranges::find(_itemEnableIndice, inField);
    if (found == _itemEnableIndice.end())
        return;
    // The place of the field picks the item: the second field gives ITEMS[1], which is 3002.
    const int item = MTTestUIForMaptool::ITEMS[found - _itemEnableIndice.begin()];
    // An empty text removes the item's list instead of storing an empty one.
    if (inField->GetText().empty())
        return Level().ClearItemEnableIndice(item);
    Level().SetItemEnableIndex(item, MTText::NumbersIn(inField->GetText()));
    MTLogManager::It().Log("ItemEnableIndice value has changed");
}
