#include "engine/files/Disk.h"
#include "engine/files/Worker.h"
#include <filesystem>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {
/// Tests run in several processes at once: each plays on a device of its own, which is thrown away.
class OwnFolders : public testing::Environment {
    void SetUp() override { Disk::SetHome(_home.string()); }
    void TearDown() override
    {
        Worker::Finish();
        std::filesystem::remove_all(_home);
    }

    const std::filesystem::path _home =
        std::filesystem::temp_directory_path() / ("puzzle-game-test-" + std::to_string(getpid()));
};
auto* const OWN_FOLDERS = testing::AddGlobalTestEnvironment(new OwnFolders);
} // namespace
