#pragma once
#include <benchmark/benchmark.h>
#include <epoxy/gl.h>
#include <filesystem>
#include <fstream>
#include <unistd.h>

/// Takes the processor time of frames until their last pixel is there: of the game's own thread, and of those
/// that do a graphics card's work where there is none.
class PixelClock {
public:
    template <class F> void TakeFrame(F inDraw)
    {
        const double start = Now();
        inDraw();
        glFinish();
        _frames.push_back(Now() - start);
    }
    void Report(benchmark::State& outState, const std::string& inWhat)
    {
        std::ranges::sort(_frames);
        outState.counters[inWhat + "_median_ms"] = _frames[_frames.size() / 2];
        outState.counters[inWhat + "_longest_ms"] = _frames.back();
    }

private:
    static double Now()
    {
        double sum = 0;
        for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
            std::string name;
            std::getline(std::ifstream(thread.path() / "comm"), name);
            double nanoseconds = 0;
            if (name.starts_with("llvmpipe") || name.ends_with(":gl0") ||
                thread.path().filename() == std::to_string(getpid()))
                std::ifstream(thread.path() / "schedstat") >> nanoseconds;
            sum += nanoseconds / 1e6;
        }
        return sum;
    }

    std::vector<double> _frames;
};
