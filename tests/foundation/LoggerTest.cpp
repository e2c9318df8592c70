/*
 * Checks that log lines reach a file and that errors reach the developers' chat, which is played
 * by a local TestServer. The fixture points the global slackChannel at that server and empties it
 * afterwards. A test creates its Logger first, then logs or fails, and finally reads the file or
 * waits for the next report.
 */
#include "foundation/native/Logger.h"
#include "engine/TestFrames.h"
#include "engine/files/Disk.h"
#include "engine/network/TestServer.h"
#include "foundation/settings/MrvBuildSettings.h"

namespace {
class DeveloperLog : public TestFrames {
protected:
    DeveloperLog() { MrvBuildSettings::Instance().slackChannel = chat.Address(); }
    ~DeveloperLog() override { MrvBuildSettings::Instance().slackChannel = ""; }

    static std::string Written()
    {
        return Disk::Read(MrvLog::Logger::GetLogFilePath("puzzle-game")).value_or("");
    }
    /// What the developers' chat was sent, one after the other. However busy the machine is.
    Json NextReport()
    {
        const auto giveUp = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        // A new report is recognized by its difference from the last one seen, so two in a row
        // must not be identical. The minute is a limit for a report that doesn't come; otherwise
        // the loop ends at once.
        while (chat.LastRequest() == _seen && std::chrono::steady_clock::now() < giveUp) {
            FrameLoop::Step();
            usleep(1000);
        }
        _seen = chat.LastRequest();
        // The JSON body starts behind the blank line that ends the HTTP header, which is four
        // characters long.
        return Json::Parse(_seen.substr(_seen.find("\r\n\r\n") + 4));
    }

    static constexpr ELogType KINDS[] = {ELogType::ERROR, ELogType::LOG};
    TestServer chat{TestServer::Ok("ok")};

private:
    std::string _seen;
};

// Kept out of line so that the throw stays one place in the code, and calls differ by where they
// come from.
[[gnu::noinline]] void Fail(const char* inMessage)
{
    FrameLoop::Guard([=] { throw std::runtime_error(inMessage); });
}
} // namespace

TEST_F(DeveloperLog, WritesItsKindsIntoAFile)
{
    const MrvLog::Logger logger(false, KINDS);
    Log::Info("a {0}");
    Log::Warning("b");
    Log::Exception("c");
    Fail("d");
    const std::string written = Written();
    EXPECT_TRUE(written.starts_with("Log file ")) << written;
    // The warning is missing because its kind isn't in KINDS. The placeholder stays, as no
    // argument was given.
    EXPECT_TRUE(written.ends_with("\n\n\nLog    a {0}\nException    c\n")) << written;
}

TEST_F(DeveloperLog, ReportsEachWayIntoAnErrorOnce)
{
    MrvLog::Logger::SetupAddtionalData("Player", "bear");
    const MrvLog::Logger logger(true, KINDS);
    // From one place in the code: a loop that isn't unrolled.
    for (const std::string& message : std::vector<std::string>{"first", "second"})
        Fail(message.c_str());
    const Json report = NextReport();
    EXPECT_TRUE(report["text"].Text().starts_with("Exception Occured : aos v")) << report.ToText();
    const Json& paragraphs = report["attachments"];
    // The message, the call stack and the added player data, in this order.
    ASSERT_EQ(paragraphs.Count(), 3u);
    EXPECT_EQ(paragraphs[0]["text"].Text(), "first");
    EXPECT_EQ(paragraphs[1]["title"].Text(), "Callstack");
    EXPECT_EQ(paragraphs[2]["text"].Text(), "bear");
    // The second was not sent, so what goes wrong in another place is the next.
    Fail("third");
    EXPECT_EQ(NextReport()["attachments"][0]["text"].Text(), "third");
}
