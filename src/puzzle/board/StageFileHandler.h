#pragma once
#include "base/Common.h"

class StageData;

/// Levels as texts and files. There are two forms: the plain one, for people, and the compressed one, which
/// the game server sends and the package holds.
namespace StageFileHandler {
/// None, and a log line, when the text is damaged; the level that was read last then still gives the board's
/// size.
std::optional<StageData> ReadFileByData(std::string_view inText, bool isCompressed);
/// A file whose path holds "Compressed" is read as compressed.
std::optional<StageData> ReadFileByFullPath(const std::string& inPath);
std::string ToText(const StageData& inStage, bool isCompressed);

/// Writes both forms, to the path with ".txt" and with "_compressed.txt", and gives the path; "" when that
/// fails. Without a path the file lies in the editor's folder and is named after the level.
std::string WriteFile(const StageData& inStage, std::string inPath = "");
/// Whether the editor's folder, or outside the editor the package, has the level of that number.
bool FileExist(int inStageNo);
} // namespace StageFileHandler
