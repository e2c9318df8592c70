/*
 * Finds level files and passes their text on to the importer and the exporter.
 * GameConfig::INGAME_MAP_EDITOR decides where a relative path leads and also which form ReadFile
 * expects there. Reads end in StageFileImporter, so a successful one changes the size of the board
 * as well, and so does the trial read in WriteFile.
 */
#include "puzzle/level/StageFileHandler.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/StageFileExporter.h"
#include "puzzle/level/StageFileImporter.h"
#include <filesystem>

namespace {
std::string EditorFolder()
{
    // The slash at the end is needed, as callers append the file's name directly.
    return Disk::DataFolder() + "/Stages/";
}

} // namespace

std::string StageFileHandler::GetFilePath(const std::string& inRelativePath)
{
    if (inRelativePath.starts_with('/'))
        return inRelativePath;
    return GameConfig::INGAME_MAP_EDITOR ? EditorFolder() + inRelativePath
                                         : Package::PlaceOf("levels/" + inRelativePath, "");
}

// The package holds its levels compressed.
std::optional<StageData> StageFileHandler::ReadFile(const std::string& inRelativePath)
{
    // Import tells the form from the path, while the branch below takes the text as compressed
    // whatever the file is called.
    if (GameConfig::INGAME_MAP_EDITOR || inRelativePath.starts_with('/'))
        return StageFileImporter::Import(GetFilePath(inRelativePath));
    return StageFileImporter::ImportWithCompressedData(Disk::Read(GetFilePath(inRelativePath)).value_or(""));
}

std::optional<StageData> StageFileHandler::ReadFileByFullPath(const std::string& inPath)
{
    return StageFileImporter::Import(inPath);
}

std::optional<StageData> StageFileHandler::ReadFileByData(std::string_view inText, bool isCompressed)
{
    return StageFileImporter::ImportWithData(inText, isCompressed);
}

bool StageFileHandler::IsFileName(const std::string& inName)
{
    // Two dots are refused anywhere in the name: "a.b" passes, "a..b" does not.
    return !inName.empty() && inName.find_first_of("/\\") == std::string::npos &&
           inName.find("..") == std::string::npos;
}

std::string StageFileHandler::WriteFile(const StageData& inStage, std::string inPath)
{
    // The check is for a name that the level itself brings. A path from the caller is used as
    // given and must come without an ending, since both endings are added below.
    if (inPath.empty()) {
        const std::string& name = inStage.StageName;
        if (!IsFileName(name)) {
            Log::Error("A level of the name \"" + name + "\" cannot become a file");
            return "";
        }
        inPath = EditorFolder() + name;
    }
    // What can't be read again doesn't take the place of what can.
    if (!StageFileImporter::ImportWithData(StageFileExporter::ToText(inStage, false), false))
        return "";
    // The compressed file is tried only after the plain one is written. If the second write fails,
    // the plain file is already replaced although the result is "".
    const bool isWritten = StageFileExporter::Export(inStage, inPath + ".txt", false) &&
                           StageFileExporter::Export(inStage, inPath + POSTFIX_COMPRESSED + ".txt", true);
    return isWritten ? inPath : "";
}

bool StageFileHandler::FileExist(int inStageNo)
{
    // For a level that the package lacks the path is "", and exists gives false for that.
    return std::filesystem::exists(GetFilePath(Text::Format("{0}.txt", inStageNo)));
}
