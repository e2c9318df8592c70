#include "base/Log.h"
#include "base/StackTrace.h"
#include "engine/FrameLoop.h"
#include <gtest/gtest.h>
#include <thread>

namespace {
class LogStream : public testing::Test, public Tracked {
protected:
    LogStream()
    {
        Log::Stream().Add(this, [this](ELogType, std::string_view inText, const StackTrace& inTrace) {
            heard += inText;
            trace = inTrace.Text();
            Log::Info("said by a listener");
        });
    }
    ~LogStream() override { Log::SetHandler({}); }

    std::string heard, trace;
};
} // namespace

// Not in the unnamed namespace: only then it has a name in reports.
[[gnu::noinline]] void BreakSomething(int inPlace)
{
    (void)std::vector<int>().at(size_t(inPlace));
}

TEST_F(LogStream, HearsTheOutputAndUncaughtErrorsOnly)
{
    Log::Info("a");
    std::thread([] { Log::Info("beside the game"); }).join();
    std::string handled;
    Log::SetHandler([&](ELogType, std::string_view inText) { handled += inText; });
    Log::Error("b");
    FrameLoop::Guard([] { throw std::runtime_error("c"); });
    EXPECT_EQ(heard, "ac");
    EXPECT_EQ(handled, "bsaid by a listener");
}

TEST_F(LogStream, TracesAnErrorToWhereItWasThrown)
{
    FrameLoop::Guard([] { BreakSomething(7); });
    EXPECT_NE(trace.find("BreakSomething(int)+0x"), trace.npos) << trace;
}
