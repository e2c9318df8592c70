/*
 * Checks a picked map file against the structure table and shows the findings, and on a second
 * screen stores the path of a map file. On the first, a click opens the file picker, whose answer
 * goes to Validate, through ReportOn and into two labels. On the second, the picked path is
 * written to a keyed file in the cache folder before the title scene loads, and savedFilePath
 * reads it back with the same key.
 */
#include "tools/map/TiledValidation.h"
#include "app/popups/SimplePopup.h"
#include "app/scenes/AppManager.h"
#include "engine/Scenes.h"
#include "engine/files/Disk.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/Toggle.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "foundation/settings/ResourceName.h"
#include "server/client/local/UserDataManager.h"
#include "server/data/statics/Statics.h"
#include "storage/FileIOExtension.h"
#include "tools/map/MapCheck.h"
#include "tools/map/TiledMap.h"
#include "tools/picker/FileBrowser.h"

COMPONENT(TiledValidation);
COMPONENT(TiledLoadDataUI);

namespace {
std::string ReportOn(const std::string& inFile)
{
    const auto text = Disk::Read(inFile);
    const Json root = text ? Json::Parse(*text, inFile) : Json();
    // An unread file gets a default Json, so this one test covers it along with a root of the
    // wrong type.
    if (!root.IsObject())
        return Tiled::UNSUPPORTED_FILE;
    Tiled::TiledMap map;
    try {
        map.Initialize(root);
    } catch (const Tiled::MapError& error) {
        // The screen shows only the general text; the reason why the map was refused goes to the
        // log.
        Log::Warning(Text::Format("{0}: {1}", inFile, error.what()));
        return Tiled::UNSUPPORTED_FILE;
    }
    std::vector<ServerStatics::WorldStructure> rows;
    for (const auto& [id, row] : Statics::Instance().world_structure)
        rows.push_back(row);
    return Tiled::CheckMap(map, rows);
}

std::string KeyOfPathFile()
{
    // The key depends on the path alone, so Remember and savedFilePath arrive at the same one
    // without storing it. If filePath changes, so does the key.
    return ExtensionMethod::MD5(TiledLoadDataUI::filePath());
}
} // namespace

void TiledValidation::Fields(FieldList& f)
{
    f("log", log)("_verdict", _verdict)("load", load)("deleteData", deleteData)("toggleGizmo", toggleGizmo);
}

void TiledValidation::OnCreate()
{
    load->Clicked.Add(this, &TiledValidation::LoadFile);
    deleteData->Clicked.Add(this, &TiledValidation::DeleteData);
}

void TiledValidation::LoadFile()
{
    FileBrowser::Pick("Load", "Select", {this, &TiledValidation::Validate});
}

void TiledValidation::Validate(const std::string& inFile)
{
    const std::string report = ReportOn(inFile);
    log->SetText(report);
    // The number is a count of line ends: "/maps/town.json" with the report "a\nb\n" gives
    // "Findings in town.json: 2". In a name without a slash rfind gives npos, which wraps to 0
    // when 1 is added, so the whole name stays.
    _verdict->SetText(Text::Format(report.empty() ? "{0} agrees with the table." : "Findings in {0}: {1}",
                                   inFile.substr(inFile.rfind('/') + 1),
                                   int(std::ranges::count(report, '\n'))));
}

void TiledValidation::DeleteData()
{
    UserDataManager::Instance().ResetData();
    AppManager::GoToTitle(false);
}

// ---- The remembered path

void TiledLoadDataUI::Fields(FieldList& f)
{
    f("pathField", pathField)("load", load);
}

std::string TiledLoadDataUI::filePath()
{
    return Disk::CacheFolder() + "/TiledLoadData.dat";
}

std::optional<std::string> TiledLoadDataUI::savedFilePath()
{
    return FileIOExtension::LoadFromFile<std::string>(filePath(), KeyOfPathFile());
}

void TiledLoadDataUI::OnCreate()
{
    load->Clicked.Add(this, &TiledLoadDataUI::OnLoad);
    pathField->SetText(savedFilePath().value_or(""));
}

void TiledLoadDataUI::OnLoad()
{
    FileBrowser::Pick("Load", "Select", {this, &TiledLoadDataUI::Remember});
}

void TiledLoadDataUI::Remember(const std::string& inFile)
{
    if (FileIOExtension::SaveAsFile(inFile, filePath(), KeyOfPathFile()) ==
        FileIOExtension::EReturn::WRITING_ERROR)
        SimplePopup::Alert("INSUFFICIENT_STORAGE_SPACE",
                           Callback<>::Free([] { AppManager::GoToTitle(false); }), {.titleText = "!"});
    pathField->SetText(inFile);
    Scenes::Load(ResourceName::SCENE_TITLE);
}
