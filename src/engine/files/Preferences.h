#pragma once
#include "base/Common.h"

/// Small values that survive restarts, each by its key. What is set is on the disk when the call returns.
namespace Preferences {
/// The default when there is none, or one that does not read as a number.
std::string GetText(std::string_view inKey, std::string_view inDefault = "");
int GetInt(std::string_view inKey, int inDefault = 0);
float GetFloat(std::string_view inKey, float inDefault = 0);
void Set(std::string_view inKey, std::string_view inValue);
void Set(std::string_view inKey, int inValue);
void Set(std::string_view inKey, float inValue);

/// For what changes all the time: it gets to the disk with the next `SaveNotes`, or with any `Set`.
void Note(std::string_view inKey, int inValue);
void SaveNotes();

void Delete(std::string_view inKey);
void DeleteAll();
} // namespace Preferences
