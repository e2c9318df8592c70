#pragma once
#include "base/Common.h"

/// What a record may lack. Looked at, a missing part is an empty one; `Edit` makes it. Which parts exist
/// decides what is written.
template <class T> class Maybe {
public:
    const T& operator*() const { return _value; }
    const T* operator->() const { return &_value; }
    explicit operator bool() const { return _exists; }

    T& Edit()
    {
        _exists = true;
        return _value;
    }
    /// Leaves an empty part where there was one.
    void Clear()
    {
        if (!_exists)
            return;
        if constexpr (requires { _value.Clear(); })
            _value.Clear();
        else
            _value = T();
    }

private:
    // Not a `std::optional`: the user model alone would compile forty of them in every file that sees it.
    T _value{};
    bool _exists = false;
};
