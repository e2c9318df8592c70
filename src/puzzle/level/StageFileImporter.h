#pragma once
#include "base/Common.h"

class Json;
class StageData;

/// Reads levels. There are two forms: the plain one, for people, and the compressed one, which the game
/// server sends and the package holds.
///
/// From a level on, the board has its size. What can be no level gives none and one log line, and the size
/// stays.
namespace StageFileImporter {

/// A file whose path holds "Compressed" is read as compressed.
std::optional<StageData> Import(const std::string& inPath);
std::optional<StageData> ImportWithData(std::string_view inText, bool isCompressed);
std::optional<StageData> ImportWithCompressedData(std::string_view inText);
std::optional<StageData> Parse(const Json& inDocument);
/// The document in a compressed text; lessons have that form too. Throws std::runtime_error when it is
/// damaged.
Json Unpack(std::string_view inText);

} // namespace StageFileImporter
