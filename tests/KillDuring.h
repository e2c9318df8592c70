#pragma once
#include <csignal>
#include <gtest/gtest.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

/// Ends a process that runs the call over and over, at some moment after the first time.
template <class F> void KillDuring(F inCall, int inMicroseconds)
{
    int hasRun[2];
    ASSERT_EQ(pipe(hasRun), 0);
    const pid_t child = fork();
    if (child == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        inCall();
        // However busy the machine is: the other side waits for the end of the pipe.
        close(hasRun[1]);
        while (true)
            inCall();
    }
    close(hasRun[1]);
    char nothing;
    EXPECT_EQ(read(hasRun[0], &nothing, 1), 0);
    close(hasRun[0]);
    usleep(useconds_t(inMicroseconds));
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
}
