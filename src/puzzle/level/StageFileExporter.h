#pragma once
#include "base/Common.h"

class Json;
class StageData;

/// Writes a level as one document, whose keys and their order are those of all level files.
namespace StageFileExporter {

/// The compressed form of any document: lessons have it too.
std::string Pack(const Json& inDocument);
std::string ToText(const StageData& inStage, bool isCompressed);
/// In place of the file that is there. False when it can't be written.
bool Export(const StageData& inStage, const std::string& inPath, bool isCompressed);

} // namespace StageFileExporter
