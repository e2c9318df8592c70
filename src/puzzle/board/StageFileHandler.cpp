/*
 * Moves levels between `StageData`, text and files. `StageDocument` decides what a level contains;
 * here it is only packed, unpacked and stored. Reading ends in `ReadFileByData`, which turns
 * damaged text into a log line and no value. Writing goes through `ToText`, once for each form.
 */
#include "puzzle/board/StageFileHandler.h"
#include "base/Json.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/StageData.h"
#include "puzzle/board/StageDocument.h"
#include "storage/MRVZip.h"
#include <filesystem>

namespace {
std::string EditorFolder()
{
    return Disk::DataFolder() + "/Stages/";
}

// Undoes the steps of `ToText` in reverse: Base64, then compression, then binary JSON. Throws on
// bad input and so has to be called inside the `try` of `ReadFileByData`.
Json Unpack(std::string_view inText)
{
    const auto bytes = Text::FromBase64(inText);
    if (!bytes)
        throw std::runtime_error("A compressed level is no Base64");
    return Json::FromBinary(MRVZip::Decompress(*bytes), "level");
}
} // namespace

std::optional<StageData> StageFileHandler::ReadFileByData(std::string_view inText, bool isCompressed)
{
    try {
        return StageDocument::Read(isCompressed ? Unpack(inText) : Json::Parse(inText, "level"));
    } catch (const std::runtime_error& error) {
        Log::Error(error.what());
        return std::nullopt;
    }
}

std::optional<StageData> StageFileHandler::ReadFileByFullPath(const std::string& inPath)
{
    if (const auto text = Disk::Read(inPath))
        return ReadFileByData(*text, inPath.find("Compressed") != std::string::npos);
    Log::Error("There is no level " + inPath);
    return std::nullopt;
}

std::string StageFileHandler::ToText(const StageData& inStage, bool isCompressed)
{
    const Json document = StageDocument::Write(inStage);
    return isCompressed ? Text::ToBase64(MRVZip::Compress(document.ToBinary())) : document.ToLines();
}

std::string StageFileHandler::WriteFile(const StageData& inStage, std::string inPath)
{
    if (inPath.empty()) {
        const std::string& name = inStage.StageName;
        // The name becomes part of the path: one like "a/b" or ".." would lead out of the editor's
        // folder.
        if (name.empty() || name.find_first_of("/\\") != std::string::npos ||
            name.find("..") != std::string::npos) {
            Log::Error("A level of the name \"" + name + "\" cannot become a file");
            return "";
        }
        inPath = EditorFolder() + name;
    }
    // The plain form is written first. If that fails, the second is not tried; if only the second
    // fails, the plain file stays although the result is "".
    const bool isWritten = Disk::Write(inPath + ".txt", ToText(inStage, false)) &&
                           Disk::Write(inPath + "_compressed.txt", ToText(inStage, true));
    return isWritten ? inPath : "";
}

bool StageFileHandler::FileExist(int inStageNo)
{
    const std::string name = std::to_string(inStageNo);
    return GameConfig::INGAME_MAP_EDITOR ? std::filesystem::exists(EditorFolder() + name + ".txt")
                                         : !Package::PlaceOf("levels/" + name, ".txt").empty();
}
