/*
 * Writes a test's files into a folder beside the data folder and makes it the package's folder
 * after every write; the destructor sets an empty folder again.
 */
#pragma once
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include <filesystem>
#include <fstream>

/// A package with the files of one test.
class TestPackage {
public:
    ~TestPackage() { Package::SetFolder(""); }
    void Write(std::string_view inFile, std::string_view inText) const
    {
        std::filesystem::create_directories((folder / inFile).parent_path());
        // The stream is a temporary, so the file is closed before the next line points the package
        // at the folder.
        std::ofstream(folder / inFile) << inText;
        Package::SetFolder(folder.string());
    }

    const std::filesystem::path folder = std::filesystem::path(Disk::DataFolder()).parent_path() / "package";
};
