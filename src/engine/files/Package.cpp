#include "engine/files/Package.h"
#include "base/Text.h"
#include "engine/files/Disk.h"
#include <filesystem>

namespace fs = std::filesystem;

namespace {
// Lower-case path within the package, with extension, to the file's place.
struct Files {
    std::string folder;
    std::unordered_map<std::string, std::string> places;
};

Files& Current()
{
    static auto* files = new Files;
    return *files;
}

void ReadFolder(Files& outFiles)
{
    outFiles.places.clear();
    std::error_code error;
    for (fs::recursive_directory_iterator file(outFiles.folder, error), end; !error && file != end;
         file.increment(error))
        if (file->is_regular_file())
            outFiles.places[Text::ToLower(fs::relative(file->path(), outFiles.folder).generic_string())] =
                file->path().string();
}

Files& Known()
{
    Files& files = Current();
    if (files.folder.empty())
        Package::SetFolder((fs::read_symlink("/proc/self/exe").parent_path() / "package").string());
    return files;
}

std::string Key(std::string_view inPath, std::string_view inExtension)
{
    const fs::path path(inPath);
    const bool goesUp = std::find(path.begin(), path.end(), "..") != path.end();
    return path.is_absolute() || goesUp ? "" : Text::ToLower(std::string(inPath) + std::string(inExtension));
}
} // namespace

void Package::SetFolder(std::string_view inFolder)
{
    Current().folder = inFolder;
    ReadFolder(Current());
}

std::string Package::PlaceOf(std::string_view inPath, std::string_view inExtension)
{
    const auto& places = Known().places;
    const auto found = places.find(Key(inPath, inExtension));
    return found == places.end() ? "" : found->second;
}

std::optional<std::string> Package::Read(std::string_view inPath, std::string_view inExtension)
{
    return Disk::Read(PlaceOf(inPath, inExtension));
}

std::vector<std::string> Package::List(std::string_view inFolder, std::string_view inExtension)
{
    const std::string start = inFolder.empty() ? "" : Key(inFolder, "/");
    std::vector<std::string> paths;
    for (const auto& [key, place] : Known().places) {
        if (!key.starts_with(start) || !key.ends_with(inExtension))
            continue;
        std::string path = fs::relative(place, Known().folder).generic_string();
        paths.push_back(path.substr(0, path.size() - inExtension.size()));
    }
    std::sort(paths.begin(), paths.end());
    return paths;
}
