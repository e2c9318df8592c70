#pragma once
#include "base/Fields.h"

/// Saves any value that can be a field, a record or a store of values above all, as one file, and loads it
/// again. With a key the file is enciphered. A kill or a full disk leaves the old file or the new one, and a
/// damaged file counts as missing.
namespace FileIOExtension {
enum class EReturn {
    SUCCESS = 0,
    /// There was nothing to save.
    NO_OBJECT = 1,
    BINARY_ERROR = 2,
    WRITING_ERROR = 3,
};
using Key = std::optional<std::string>;

EReturn SaveJson(const std::string& inType, Json inValue, const std::string& inFile, const Key& inKey);
void AsyncSaveJson(const std::string& inType, Json inValue, const std::string& inFile, const Key& inKey);
Json LoadJson(const std::string& inType, const std::string& inFile, const Key& inKey);

template <class T> EReturn SaveAsFile(const T& inValue, const std::string& inFile, const Key& inKey = {})
{
    return SaveJson(TypeName<T>(), ToJson(inValue), inFile, inKey);
}
/// The same beside the game; the value may change as soon as the call returns. Refused, with a warning, while
/// the file is still being saved this way.
template <class T> void AsyncSaveAsFile(const T& inValue, const std::string& inFile, const Key& inKey = {})
{
    AsyncSaveJson(TypeName<T>(), ToJson(inValue), inFile, inKey);
}
/// None, and one log line, when the file is missing, damaged, under another key or of another type.
template <class T> std::optional<T> LoadFromFile(const std::string& inFile, const Key& inKey = {})
{
    const Json value = LoadJson(TypeName<T>(), inFile, inKey);
    return value.IsNothing() ? std::nullopt : std::optional(FromJson<T>(value));
}

/// True when there is no such file any more.
bool DeleteFile(const std::string& inFile);
/// True when there was one, and it is gone.
bool RemoveFile(const std::string& inFile);
} // namespace FileIOExtension
