#pragma once
#include "base/Json.h"

/// What a document may take up while it is read.
class JsonBudget {
public:
    /// To be asked for each value: what is wrong, or none.
    const char* Fault(int inDepth)
    {
        return inDepth > Json::DEEPEST ? "too deep" : --_valuesLeft < 0 ? "too many values" : nullptr;
    }

private:
    /// Our town has a hundred thousand, more than anything else. A value of a few letters can take half a
    /// kilobyte.
    int _valuesLeft = 500'000;
};
