#pragma once
#include "engine/files/Package.h"
#include <filesystem>
#include <fstream>

/// A package with the files of one test, taken away after it.
class TestPackage {
public:
    ~TestPackage()
    {
        std::filesystem::remove_all(folder);
        Package::SetFolder("");
    }
    void Write(std::string_view inFile, std::string_view inText) const
    {
        std::filesystem::create_directories((folder / inFile).parent_path());
        std::ofstream(folder / inFile) << inText;
        Package::SetFolder(folder.string());
    }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("package" + std::to_string(getpid()));
};
