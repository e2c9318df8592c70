#pragma once
#include "base/Common.h"

/// What a record may lack. Looked at, a missing part is an empty one; `Edit` makes it. Which parts exist
/// decides what is written.
template <class T> class Maybe {
public:
    const T& operator*() const
    {
        static const T NONE{};
        return _value ? *_value : NONE;
    }
    const T* operator->() const { return &**this; }
    explicit operator bool() const { return _value.has_value(); }

    T& Edit() { return _value ? *_value : _value.emplace(); }
    /// Leaves an empty part where there was one.
    void Clear()
    {
        if (!_value)
            return;
        if constexpr (requires { _value->Clear(); })
            _value->Clear();
        else
            *_value = T();
    }

private:
    std::optional<T> _value;
};
