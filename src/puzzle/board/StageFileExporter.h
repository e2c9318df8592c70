#pragma once
#include "base/Common.h"

class StageData;

/// Writes a level as one document, whose keys and their order are those of all level files.
namespace StageFileExporter {

std::string ToText(const StageData& inStage, bool isCompressed);
/// In place of the file that is there. False when it can't be written.
bool Export(const StageData& inStage, const std::string& inPath, bool isCompressed);

} // namespace StageFileExporter
