#pragma once
#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

/// A disabled test that runs as a process of its own, on a device that outlives it, until it is killed here.
/// What it writes to REPORTS can be read meanwhile.
class KillableTest {
public:
    static constexpr int REPORTS = 3;
    /// Names the folder of its device.
    static constexpr const char* DEVICE = "TEST_DEVICE";

    KillableTest(const std::string& inName, const std::filesystem::path& inHome)
    {
        int ends[2];
        EXPECT_EQ(pipe(ends), 0);
        reports = ends[0];
        _process = fork();
        if (_process == 0) {
            dup2(ends[1], REPORTS);
            dup2(open("/dev/null", O_WRONLY), STDOUT_FILENO);
            dup2(STDOUT_FILENO, STDERR_FILENO);
            setenv(DEVICE, inHome.c_str(), true);
            unsetenv("GTEST_TOTAL_SHARDS");
            unsetenv("GTEST_SHARD_INDEX");
            execl("/proc/self/exe", "game", "--gtest_also_run_disabled_tests",
                  ("--gtest_filter=" + inName).c_str(), nullptr);
            _exit(1);
        }
        close(ends[1]);
    }
    ~KillableTest() { close(reports); }

    void Kill() const
    {
        kill(_process, SIGKILL);
        waitpid(_process, nullptr, 0);
    }

    int reports;

private:
    pid_t _process;
};
