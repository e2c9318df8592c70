#pragma once
#include "base/Common.h"

/// The files that the game is shipped with. They are named by their path without extension and without regard
/// to letter case; absolute paths and ".." are refused.
namespace Package {
/// The folder that holds the package; by default "package" beside the program.
void SetFolder(std::string_view inFolder);

/// A file's bytes; none, without a message, when there is none of that extension (".xml").
std::optional<std::string> Read(std::string_view inPath, std::string_view inExtension);
/// The file's place on the disk, for libraries that open files themselves, and for messages; "" when missing.
std::string PlaceOf(std::string_view inPath, std::string_view inExtension);
/// The paths, without extension, of all files of that extension in a folder and below it, sorted.
std::vector<std::string> List(std::string_view inFolder, std::string_view inExtension);
} // namespace Package
