#pragma once
#include "base/Common.h"

/// The game's own files on the device. Any thread may read and write them.
namespace Disk {
/// What can be had again: downloads, and copies of what the server knows. It survives restarts, but the
/// player may empty it. Files lie directly in it.
const std::string& CacheFolder();
/// What belongs to this device: preferences, its id, files that the player was given.
const std::string& DataFolder();
/// Puts both into another folder. The tests do it, and whoever runs two players on one machine.
void SetHome(std::string_view inFolder);

/// None, without a message, when there is no such file.
std::optional<std::string> Read(const std::string& inFile);
/// Replaces the whole file, and makes its folder. A kill or a full disk leaves either the old bytes or the
/// new. False when the disk refuses.
bool Write(const std::string& inFile, std::string_view inBytes);
} // namespace Disk
