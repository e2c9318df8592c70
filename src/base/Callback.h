#pragma once
#include "base/Ref.h"

/// A call to be made later. It is bound to a receiver and a method, or to an owner and a lambda, and
/// does nothing once that object is gone. Two callbacks are equal when they call the same method of the
/// same receiver, so one can be removed with a freshly made equal one.
///
///     Callback<int>(this, &TopHeartCounter::SetCount)
///     Callback<>(this, [=, this] { Open(level); })
///     Callback<bool>::Free([](bool ok) { … })         for the few that belong to nobody
template <class... Args> class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class T, class U>
    requires std::derived_from<T, U> Callback(T* inReceiver, void (U::*inMethod)(Args...))
        : _owner(inReceiver->Life())
    {
        Keep(Method<U>{static_cast<U*>(inReceiver), inMethod});
    }
    template <class T, class U>
    requires std::derived_from<T, U> Callback(const Ref<T>& inReceiver, void (U::*inMethod)(Args...))
        : Callback(&*inReceiver, inMethod)
    {
    }
    template <class F>
    requires std::invocable<const F&, Args...> Callback(const Tracked* inOwner, F inCall)
        : _owner(inOwner->Life())
    {
        Keep(std::move(inCall));
    }

    /// A callback without an owner: it must not refer to anything that can be gone when it runs.
    template <class F>
    requires std::invocable<const F&, Args...>
    static Callback Free(F inCall)
    {
        Callback result;
        result.Keep(std::move(inCall));
        return result;
    }

    /// Whether calling would do something: bound, and its owner is still there.
    explicit operator bool() const { return _kind && (_owner.place == 0 || Tracked::IsAlive(_owner)); }

    template <class... Given> void operator()(Given&&... inArgs) const
    {
        if (!*this)
            return;
        // The call may replace or destroy the place this callback is kept in.
        const Callback kept = *this;
        kept._kind->call(kept._data, std::forward<Given>(inArgs)...);
    }

    friend bool operator==(const Callback& inA, const Callback& inB)
    {
        return inA._kind == inB._kind && inA._owner.place == inB._owner.place &&
               inA._owner.number == inB._owner.number && std::memcmp(inA._data, inB._data, SIZE) == 0;
    }

private:
    static constexpr size_t SIZE = 48;

    template <class U> struct Method {
        U* receiver;
        void (U::*method)(Args...);
        void operator()(Args... inArgs) const { (receiver->*method)(std::forward<Args>(inArgs)...); }
    };

    template <class F> struct Shared {
        const F call;
        int count;
    };
    struct Kind {
        void (*call)(const void* inData, Args... inArgs);
        void (*share)(const void* inData, int inChange);
    };

    // Small plain captures lie in the callback itself; others are shared by its copies.
    template <class F> void Keep(F&& inCall)
    {
        using Call = std::remove_cvref_t<F>;
        if constexpr (std::is_trivially_copyable_v<Call> && sizeof(Call) <= SIZE && alignof(Call) <= 8) {
            static constexpr Kind KIND = {[](const void* inData, Args... inArgs) {
                                              (*static_cast<const Call*>(inData))(
                                                  std::forward<Args>(inArgs)...);
                                          },
                                          nullptr};
            new (_data) Call(inCall);
            _kind = &KIND;
        } else {
            static constexpr Kind KIND = {
                [](const void* inData, Args... inArgs) {
                    (*static_cast<Shared<Call>* const*>(inData))->call(std::forward<Args>(inArgs)...);
                },
                [](const void* inData, int inChange) {
                    auto* shared = *static_cast<Shared<Call>* const*>(inData);
                    if ((shared->count += inChange) == 0)
                        delete shared;
                }};
            new (_data) Shared<Call>*(new Shared<Call>{std::forward<F>(inCall), 1});
            _kind = &KIND;
        }
    }

public:
    Callback(const Callback& inOther) : _kind(inOther._kind), _owner(inOther._owner)
    {
        std::memcpy(_data, inOther._data, SIZE);
        if (_kind && _kind->share)
            _kind->share(_data, 1);
    }
    Callback(Callback&& inOther) noexcept { Swap(inOther); }
    Callback& operator=(Callback inOther) noexcept
    {
        Swap(inOther);
        return *this;
    }
    ~Callback()
    {
        if (_kind && _kind->share)
            _kind->share(_data, -1);
    }

private:
    void Swap(Callback& inOther) noexcept
    {
        std::swap(_kind, inOther._kind);
        std::swap(_owner, inOther._owner);
        std::swap(_data, inOther._data);
    }

    const Kind* _kind = nullptr;
    LifeId _owner;
    alignas(8) std::byte _data[SIZE] = {};
};
