#include "engine/files/Worker.h"
#include "engine/TestFrames.h"
#include <thread>

TEST(Worker, RunsItsJobsInOrderBesideTheGame)
{
    HeardLog log;
    std::string done;
    const auto here = std::this_thread::get_id();
    auto where = here;
    for (const char* name : {"a", "b"})
        Worker::Run([&, name] { done += name; }, [&] { done += "."; });
    Worker::Run([] { throw std::runtime_error("no room"); }, [&] { where = std::this_thread::get_id(); });
    Worker::Finish();
    EXPECT_EQ(done, "a.b.");
    EXPECT_NE(where, here) << "the completion belongs to the worker, after a failure as well";
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"no room"});
}
