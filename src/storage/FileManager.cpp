#include "storage/FileManager.h"
#include <filesystem>

namespace MRVFramework::FileManager {
namespace {
constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";

template <class Stream> Stream Open(const std::string& inFile)
{
    Stream stream(inFile, std::ios::binary);
    if (!stream)
        throw std::runtime_error("Can't open " + inFile);
    return stream;
}
} // namespace

bool DirectoryExists(const std::string& inFolder)
{
    return std::filesystem::is_directory(inFolder);
}

void DirectoryCreateDirectory(const std::string& inFolder)
{
    std::filesystem::create_directories(inFolder);
}

bool FileExists(const std::string& inFile)
{
    return std::filesystem::is_regular_file(inFile);
}

void DeleteFile(const std::string& inFile)
{
    std::filesystem::remove(inFile);
}

void Copy(const std::string& inSource, const std::string& inTarget)
{
    FileWriteAllBytes(inTarget, FileReadAllBytes(inSource));
}

void FileWriteAllBytes(const std::string& inFile, std::string_view inBytes)
{
    if (!Disk::Write(inFile, inBytes))
        throw std::runtime_error("Can't write " + inFile);
}

void WriteBinaryByteArray(const std::string& inFile, std::span<const std::string> inArrays)
{
    FileWriteAllBytes(inFile, Text::Join(inArrays, ""));
}

std::string FileReadAllBytes(const std::string& inFile)
{
    auto bytes = Disk::Read(inFile);
    if (!bytes)
        throw std::runtime_error("Can't read " + inFile);
    return std::move(*bytes);
}

std::string FileReadAllText(const std::string& inFile)
{
    const std::string bytes = FileReadAllBytes(inFile);
    return bytes.substr(bytes.starts_with(BYTE_ORDER_MARK) ? BYTE_ORDER_MARK.size() : 0);
}

std::vector<std::string> FileReadAllLine(const std::string& inFile)
{
    auto lines = Text::Split(Text::Replace(FileReadAllText(inFile), "\r\n", "\n"), '\n');
    if (!lines.empty() && lines.back().empty())
        lines.pop_back();
    return lines;
}

std::ofstream GetBinaryWriter(const std::string& inFile)
{
    return Open<std::ofstream>(inFile);
}

std::ifstream GetBinaryReader(const std::string& inFile)
{
    return Open<std::ifstream>(inFile);
}

std::ofstream GetStreamWriter(const std::string& inFile)
{
    std::ofstream stream = GetBinaryWriter(inFile);
    stream << BYTE_ORDER_MARK;
    return stream;
}

std::ifstream GetStreamReader(const std::string& inFile)
{
    std::ifstream stream = GetBinaryReader(inFile);
    std::string start(BYTE_ORDER_MARK.size(), ' ');
    stream.read(start.data(), std::streamsize(start.size()));
    stream.clear();
    if (start != BYTE_ORDER_MARK)
        stream.seekg(0);
    return stream;
}
} // namespace MRVFramework::FileManager
