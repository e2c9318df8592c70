/*
 * Lets a tester choose a stage, items and a user id, and starts the stage. Init loads the kept id,
 * decides which stage to show, fills the table and scrolls to the mark. The start button and the
 * stage buttons all end in SetStage, where the input field holds the current choice. The user id
 * is saved in a file map at each change, the last played stage in the preferences.
 */
#include "tools/test/InGameTesterUI.h"
#include "app/scenes/SceneParam.h"
#include "engine/files/Disk.h"
#include "engine/files/Preferences.h"
#include "engine/interface/InputField.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameStarter.h"
#include "server/client/model/ServerModel.h"
#include "server/data/rows/Stage.h"
#include "tools/test/InGameTesterTableView.h"

COMPONENT(InGameTesterUI);

namespace {
using namespace GameEnums::EItemType;

constexpr int ITEMS[] = {INGAME_CRABOO, INGAME_SKUNK, INGAME_RED_CLEANER};
constexpr const char *LAST_PLAYED_STAGE = "last_played_stage",
                     *USER_ID = "INGAME_TESTER_FILE_MAP_KEY_KEY_USER_ID";

std::string FilePath()
{
    // A hash of a fixed text, so that loading and saving meet at the same file.
    return Disk::DataFolder() + "/" + ExtensionMethod::MD5("WHAT_THE_INGAME_TESTER_KEEPS_ON_A_DEVICE");
}

/// None for an id that doesn't end in a number.
std::optional<std::string> NextStage(const std::string& inStageId)
{
    // Only what follows the last underscore is counted up: "a_1_9" becomes "a_1_10".
    const size_t end = inStageId.rfind('_');
    const auto number = end == std::string::npos ? std::nullopt : Text::ToInt(inStageId.substr(end + 1));
    return number ? std::optional(inStageId.substr(0, end + 1) + std::to_string(*number + 1L)) : std::nullopt;
}

std::string StageToShow()
{
    const SceneParam::EReason reason = SceneParamManager::Instance().GetParam().defaultParam;
    // Without a reason the first stage is shown and the mark stays as it was. After a cleared
    // stage the mark moves on, or stays when the id has no next one; any other reason marks the
    // stage played last.
    if (reason == SceneParam::NONE)
        return ResourceName::GetStageID(1);
    auto& marked = InGameTesterManager::It().LastPlayedId;
    const std::string played = Preferences::GetText(LAST_PLAYED_STAGE);
    if (reason != SceneParam::STAGE_CLEARED)
        marked = played;
    else if (const auto next = NextStage(played))
        marked = next;
    return marked.value_or("");
}
} // namespace

void InGameTesterUI::Fields(FieldList& f)
{
    f("_tableView", _tableView)("_inputFieldUserId", _inputFieldUserId);
    f("_inputFieldStageNo", _inputFieldStageNo);
    f("_checkImage1", _checkImages[0])("_checkImage2", _checkImages[1])("_checkImage3", _checkImages[2]);
}

void InGameTesterUI::Methods(MethodList& m)
{
    m("OnClickStartButton", &InGameTesterUI::OnClickStartButton);
    m("OnClickItemButton", &InGameTesterUI::OnClickItemButton);
}

void InGameTesterUI::OnCreate()
{
    _inputFieldUserId->Changed.Add(this, [this](const std::string&) { OnUserIdValueChanged(); });
}

void InGameTesterUI::Init()
{
    constexpr int CELL_COUNT_PER_LINE = 8, LINES_ABOVE = 3;
    LoadFileMap();
    // StageToShow has to run before the table's Reset, which colours the cells by the mark and
    // sets it to the first stage if there is none.
    SetStage(StageToShow());
    _tableView->Reset();
    const std::string marked = InGameTesterManager::It().LastPlayedId.value_or("");
    const int line = marked.empty() ? 0 : _tableView->PlaceOf(marked) / CELL_COUNT_PER_LINE - LINES_ABOVE;
    _tableView->LocateCell(std::max(line, 0), ERangeAnchor::FRONT);
    _tableView->GetComponent<ScrollView>()->SetElastic(false);
}

// ---- The stage

void InGameTesterUI::OnClickStartButton()
{
    // Hands in the field's own text, so SetStage finds no difference and goes on to the start.
    SetStage(_inputFieldStageNo->GetText());
}

void InGameTesterUI::SetStage(const std::string& inStageId)
{
    if (_inputFieldStageNo->GetText() != inStageId)
        _inputFieldStageNo->SetText(inStageId);
    else if (ServerStatics::Stage::GetById(inStageId))
        StartStage(inStageId);
}

void InGameTesterUI::StartStage(const std::string& inStageId)
{
    // Written at each start, because StageToShow reads it when the picker is opened again.
    Preferences::Set(LAST_PLAYED_STAGE, inStageId);
    // Image i belongs to ITEMS[i], so both must keep the same order. Whether an image is active is
    // the only record of the choice.
    for (size_t i = 0; i < std::size(ITEMS); ++i)
        if (_checkImages[i]->IsActiveSelf())
            InGameItemManager::It().EquipPassiveItem(ITEMS[i]);
    InGameStarter::Start(inStageId);
    const std::string& typed = _inputFieldUserId->GetText();
    InGameDataManager::It().InGameTesterUserId = typed.empty() ? ServerModel::Instance().user_id() : typed;
}

void InGameTesterUI::OnClickItemButton(int inItemId)
{
    for (size_t i = 0; i < std::size(ITEMS); ++i)
        if (ITEMS[i] == inItemId)
            _checkImages[i]->SetActive(!_checkImages[i]->IsActiveSelf());
}

// ---- The user id

void InGameTesterUI::LoadFileMap()
{
    // A file that can't be loaded counts as an empty map. The text is set silently because the
    // listener from OnCreate would otherwise write back what was just read.
    _fileMap = FileMap::Load(FilePath(), MrvBuildSettings::Instance().tester_file_key).value_or(FileMap());
    if (_fileMap.Has<std::string>(USER_ID))
        _inputFieldUserId->SetTextSilently(_fileMap.Get<std::string>(USER_ID));
}

void InGameTesterUI::OnUserIdValueChanged()
{
    _fileMap.Set(USER_ID, _inputFieldUserId->GetText());
    FileMap::Save(_fileMap, FilePath(), MrvBuildSettings::Instance().tester_file_key);
}
