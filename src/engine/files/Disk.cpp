#include "engine/files/Disk.h"
#include "engine/Device.h"
#include <atomic>
#include <filesystem>
#include <fstream>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
constexpr const char* UNFINISHED = ".new";

struct Folders {
    std::string cache, data;
};

/// What killed games have left of their saves. A day old, because another window may be saving just now.
void DropBrokenSaves(const std::string& inFolder)
{
    const auto yesterday = fs::file_time_type::clock::now() - std::chrono::days(1);
    std::error_code ignored;
    for (fs::recursive_directory_iterator each(inFolder, ignored), end; each != end; each.increment(ignored))
        if (each->path().extension() == UNFINISHED && each->last_write_time(ignored) < yesterday)
            fs::remove(*each, ignored);
}

Folders Within(const fs::path& inHome)
{
    const Folders folders{(inHome / "cache").string(), (inHome / "data").string()};
    std::error_code ignored;
    for (const std::string& folder : {folders.cache, folders.data}) {
        fs::create_directories(folder, ignored);
        // Whoever reads what lies in them can play in the player's name.
        fs::permissions(folder, fs::perms::owner_all, ignored);
        DropBrokenSaves(folder);
    }
    return folders;
}

Folders& Current()
{
    static auto* folders = new Folders([] {
        const char* data = std::getenv("XDG_DATA_HOME");
        const char* home = std::getenv("HOME");
        return Within((data && *data ? fs::path(data) : fs::path(home ? home : ".") / ".local/share") /
                      Device::PRODUCT_NAME);
    }());
    return *folders;
}
} // namespace

const std::string& Disk::CacheFolder()
{
    return Current().cache;
}
const std::string& Disk::DataFolder()
{
    return Current().data;
}
void Disk::SetHome(std::string_view inFolder)
{
    Current() = Within(inFolder);
}

std::optional<std::string> Disk::Read(const std::string& inFile)
{
    std::error_code error;
    const auto size = fs::file_size(inFile, error);
    std::ifstream file(inFile, std::ios::binary);
    if (error || !file)
        return std::nullopt;
    std::string bytes(size, 0);
    file.read(bytes.data(), std::streamsize(size));
    bytes.resize(size_t(file.gcount()));
    return bytes;
}

bool Disk::Write(const std::string& inFile, std::string_view inBytes)
{
    // Two threads may save the same file, and so may two windows of the game. One of them may also be
    // deleting all that begins with the file's name.
    static std::atomic<int> number = 0;
    const fs::path folder = fs::path(inFile).parent_path();
    const fs::path fresh = folder / (std::to_string(getpid()) + "." + std::to_string(++number) + UNFINISHED);
    std::error_code error;
    fs::create_directories(folder, error);
    std::ofstream file(fresh, std::ios::binary);
    file.write(inBytes.data(), std::streamsize(inBytes.size()));
    file.close();
    if (file)
        fs::rename(fresh, inFile, error);
    if (file && !error)
        return true;
    fs::remove(fresh, error);
    return false;
}
