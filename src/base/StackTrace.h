#pragma once
#include "base/Common.h"

/// The calls that led to a place in the code, for those who look into an error report.
class StackTrace {
public:
    static StackTrace Here();
    /// Those that led to where this thread threw its last error.
    static StackTrace OfLastError();

    /// One call a line, the innermost first, the same in every run: "BlockLayer::Remove(int)+0x1f". Functions
    /// that only their own file knows are given by their place in the program.
    std::string Text() const;

private:
    std::array<void*, 32> _calls;
    int _count = 0;
};
