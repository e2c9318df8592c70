#pragma once
#include "base/Json.h"

class StageData;

/// The document that a level is written as: one object, whose keys and their order are those of all level
/// files.
namespace StageDocument {
Json Write(const StageData& inStage);
/// None, and one log line, when the document can be no level. From here on the board has the level's size.
std::optional<StageData> Read(const Json& inDocument);
} // namespace StageDocument
