#include "storage/FileIOExtension.h"
#include "base/Log.h"
#include "engine/files/Disk.h"
#include "engine/files/Worker.h"
#include "foundation/helpers/AES.h"
#include "storage/CRC32.h"
#include <filesystem>
#include <mutex>
#include <set>

using namespace FileIOExtension;

namespace {
constexpr const char* NO_FILE = "의 파일이 존재하지 않습니다.";

/// The files that are being saved beside the game.
std::mutex MUTEX;
std::set<std::string> SAVING;

uint32_t Checksum(std::string_view inBytes)
{
    return CRC32::Encrypt(std::as_bytes(std::span(inBytes)));
}

// A checksum, then the value under the name of its type in the binary form of JSON, enciphered as a whole.
std::string Pack(const std::string& inType, Json inValue, const Key& inKey)
{
    const std::string value = Json::Object().Set(inType, std::move(inValue)).ToBinary();
    const uint32_t checksum = Checksum(value);
    const std::string bytes = std::string(reinterpret_cast<const char*>(&checksum), sizeof checksum) + value;
    return inKey ? AES::EncryptFromStream(bytes, *inKey) : bytes;
}

Json Unpack(const std::string& inType, std::string inBytes, const Key& inKey)
{
    if (inKey)
        inBytes = AES::DecryptFromStream(inBytes, *inKey);
    uint32_t checksum = 0;
    const std::string_view value =
        std::string_view(inBytes).substr(std::min(inBytes.size(), sizeof checksum));
    std::memcpy(&checksum, inBytes.data(), inBytes.size() - value.size());
    if (value.empty() || checksum != Checksum(value))
        throw std::runtime_error("The file is damaged");
    const Json content = Json::FromBinary(value);
    if (!content.Has(inType))
        throw std::runtime_error("The file holds no " + inType);
    return content[inType];
}
} // namespace

EReturn FileIOExtension::SaveJson(const std::string& inType, Json inValue, const std::string& inFile,
                                  const Key& inKey)
{
    if (inValue.IsNothing())
        return EReturn::NO_OBJECT;
    try {
        return Disk::Write(inFile, Pack(inType, std::move(inValue), inKey)) ? EReturn::SUCCESS
                                                                            : EReturn::WRITING_ERROR;
    } catch (const std::exception& error) {
        Log::Error("<color=#ff0000>" + std::string(error.what()) + "</color>");
        return EReturn::BINARY_ERROR;
    }
}

void FileIOExtension::AsyncSaveJson(const std::string& inType, Json inValue, const std::string& inFile,
                                    const Key& inKey)
{
    {
        std::lock_guard lock(MUTEX);
        if (!SAVING.insert(inFile).second) {
            Log::Warning("[FILE_IO_EXTENTION] " + inFile + " is saving now please try later");
            return;
        }
    }
    Worker::Run(
        [=, value = std::move(inValue)]() mutable { SaveJson(inType, std::move(value), inFile, inKey); },
        [=] {
            Log::Info("[FILE_IO_EXTENTION] Async save thread is done ; " + inFile);
            std::lock_guard lock(MUTEX);
            SAVING.erase(inFile);
        });
}

Json FileIOExtension::LoadJson(const std::string& inType, const std::string& inFile, const Key& inKey)
{
    auto bytes = Disk::Read(inFile);
    if (!bytes) {
        Log::Info(inFile + NO_FILE);
        return {};
    }
    try {
        return Unpack(inType, std::move(*bytes), inKey);
    } catch (const std::exception& error) {
        Log::Error(inFile + ": " + error.what());
        return {};
    }
}

bool FileIOExtension::DeleteFile(const std::string& inFile)
{
    std::error_code error;
    std::filesystem::remove(inFile, error);
    return !error;
}

bool FileIOExtension::RemoveFile(const std::string& inFile)
{
    std::error_code error;
    const bool isRemoved = std::filesystem::remove(inFile, error);
    if (!isRemoved)
        Log::Info(inFile + NO_FILE);
    return isRemoved;
}
