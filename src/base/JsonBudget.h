#pragma once
#include "base/Json.h"

/// Limits the memory that a document takes while it is read. One that is made up to do harm takes forty times
/// its length, and the game then makes records of its objects, which take still more.
class JsonBudget {
public:
    explicit JsonBudget(int64_t inBytes) : _bytesLeft(inBytes) {}

    /// To be asked for each value: what is wrong, or none.
    const char* Fault(int inDepth, bool inHasChildren)
    {
        _bytesLeft -= BytesOf(inHasChildren);
        return inDepth > Json::DEEPEST ? "too deep" : _bytesLeft < 0 ? "too much for the memory" : nullptr;
    }

    /// Roughly what a value takes: a text with its place in an object, or else an object or a list with what
    /// the game makes of it. Letters don't count, since a text has no more of them than its document.
    static constexpr int BytesOf(bool inHasChildren) { return inHasChildren ? 600 : 150; }

private:
    int64_t _bytesLeft;
};
