#pragma once
#include "storage/FileIOExtension.h"

namespace StorageAlert {
/// When a file couldn't be written the player is told that his device is full, and then taken to the title.
void Check(FileIOExtension::EReturn inSaved);
} // namespace StorageAlert
