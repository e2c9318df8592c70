#pragma once
#include "base/Common.h"

class StageData;

/// Where level files lie: in the editor's folder while the editor runs, else in the package. See
/// `StageFileImporter` for what they give.
namespace StageFileHandler {

constexpr const char* POSTFIX_COMPRESSED = "_compressed";

/// Of "12.txt"; "" for what the package lacks. A path from the root stays as it is.
std::string GetFilePath(const std::string& inRelativePath);
std::optional<StageData> ReadFile(const std::string& inRelativePath);
std::optional<StageData> ReadFileByFullPath(const std::string& inPath);
std::optional<StageData> ReadFileByData(std::string_view inText, bool isCompressed);

/// Whether it names a file, and leads out of no folder.
bool IsFileName(const std::string& inName);
/// Writes both forms, to the path with ".txt" and with "_compressed.txt", and gives the path; "" when that
/// fails. Without a path the file lies in the editor's folder and is named after the level.
std::string WriteFile(const StageData& inStage, std::string inPath = "");
/// Whether the editor's folder, or outside the editor the package, has the level of that number.
bool FileExist(int inStageNo);
} // namespace StageFileHandler
