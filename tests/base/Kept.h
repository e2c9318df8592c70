#pragma once
#include "base/Common.h"

/// Gives back what all tests share as it was before:
///
///     const Kept<GameServices> _services{Services};
template <class T> class Kept {
public:
    explicit Kept(T& ioShared) : _shared(ioShared), _before(ioShared) {}
    ~Kept() { _shared = _before; }
    Kept(const Kept&) = delete;

private:
    T& _shared;
    const T _before;
};
