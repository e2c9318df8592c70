#pragma once
#include "base/Text.h"
#include "engine/files/Disk.h"
#include <fstream>

namespace MRVFramework {
/// Plain files by their whole path, for tools. What can't be read or written throws std::runtime_error.
namespace FileManager {
bool DirectoryExists(const std::string& inFolder);
void DirectoryCreateDirectory(const std::string& inFolder);
bool FileExists(const std::string& inFile);
void DeleteFile(const std::string& inFile);
/// Over the target, if there is one.
void Copy(const std::string& inSource, const std::string& inTarget);

void FileWriteAllBytes(const std::string& inFile, std::string_view inBytes);
inline constexpr auto FileWriteAllText = FileWriteAllBytes;
/// One after the other, with nothing between them.
void WriteBinaryByteArray(const std::string& inFile, std::span<const std::string> inArrays);
std::string FileReadAllBytes(const std::string& inFile);
inline constexpr auto FileOpenRead = FileReadAllBytes;
/// Without the byte-order mark, and the lines without their ends.
std::string FileReadAllText(const std::string& inFile);
std::vector<std::string> FileReadAllLine(const std::string& inFile);

std::ofstream GetBinaryWriter(const std::string& inFile);
std::ifstream GetBinaryReader(const std::string& inFile);
/// Texts stand behind a byte-order mark: the writer has written it, the reader passed it.
std::ofstream GetStreamWriter(const std::string& inFile);
std::ifstream GetStreamReader(const std::string& inFile);
template <class T> void WriteTextObject(const std::string& inFile, const T& inValue)
{
    GetStreamWriter(inFile) << Text::Format("{0}", inValue);
}
} // namespace FileManager

/// Every local file lies in the cache.
namespace PathManager {
inline constexpr auto GetDocumentsPath = Disk::CacheFolder, GetTempCachePath = Disk::CacheFolder,
                      GetAppPath = Disk::CacheFolder;
}
} // namespace MRVFramework
