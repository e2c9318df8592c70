#include "engine/files/Worker.h"
#include "base/Log.h"
#include <condition_variable>
#include <deque>
#include <malloc.h>
#include <mutex>
#include <thread>

namespace {
#ifdef M_ARENA_MAX
// Else each thread, the driver's and the server's too, has a heap of its own and keeps there what it once
// needed: 30 MB after an hour. They ask for memory too seldom to be in each other's way.
const int HEAPS = mallopt(M_ARENA_MAX, 1);
#endif

void Try(const std::function<void()>& inCall)
{
    try {
        if (inCall)
            inCall();
    } catch (const std::exception& error) {
        Log::Exception(error.what());
    }
}

class Thread {
public:
    ~Thread()
    {
        {
            std::lock_guard lock(_mutex);
            _isEnding = true;
        }
        _changed.notify_all();
        _thread.join();
    }

    void Add(std::function<void()> inJob)
    {
        {
            std::lock_guard lock(_mutex);
            _jobs.push_back(std::move(inJob));
        }
        _changed.notify_all();
    }

    void Finish()
    {
        std::unique_lock lock(_mutex);
        _changed.wait(lock, [this] { return _jobs.empty(); });
    }

private:
    // A job leaves the list when it is done, so an empty list means that nothing is under way.
    void Work()
    {
        std::unique_lock lock(_mutex);
        while (true) {
            _changed.wait(lock, [this] { return _isEnding || !_jobs.empty(); });
            if (_jobs.empty())
                return;
            const auto& job = _jobs.front();
            lock.unlock();
            job();
            lock.lock();
            _jobs.pop_front();
            _changed.notify_all();
        }
    }

    std::mutex _mutex;
    std::condition_variable _changed;
    std::deque<std::function<void()>> _jobs;
    bool _isEnding = false;
    std::thread _thread{&Thread::Work, this};
};

Thread& Current()
{
    static Thread thread;
    return thread;
}
} // namespace

void Worker::Run(std::function<void()> inJob, std::function<void()> inDone)
{
    Current().Add([job = std::move(inJob), done = std::move(inDone)] {
        Try(job);
        Try(done);
    });
}

void Worker::Finish()
{
    Current().Finish();
}
