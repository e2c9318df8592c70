#include "base/HeardLog.h"
#include "base/StackTrace.h"
#include "engine/FrameLoop.h"
#include <future>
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

// While the game's own thread writes as well.
TEST(Log, HearsEveryThread)
{
    constexpr int LINES = 20000;
    const auto talk = [] {
        for (int line = 0; line < LINES; ++line)
            Log::Warning("no line is lost");
    };
    const HeardLog log;
    std::thread beside(talk);
    talk();
    beside.join();
    EXPECT_EQ(log.Troubles().size(), 2u * LINES);
}

TEST(Log, TellsNobodyWhoHasLeft)
{
    std::promise<void> isHeard;
    std::atomic<bool> isWritten = false;
    const Log::Handler before = Log::SetHandler([&](ELogType, std::string_view) {
        isHeard.set_value();
        std::this_thread::sleep_for(std::chrono::milliseconds(50));
        isWritten = true;
    });
    std::thread beside([] { Log::Info("the last line"); });
    isHeard.get_future().wait();
    Log::SetHandler(before);
    EXPECT_TRUE(isWritten) << "what the handler writes to would be gone by now";
    beside.join();
}
