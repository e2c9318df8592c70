#pragma once
#include "base/Common.h"

/// Thrown when something is asked of a reference to nothing. The frame loop logs it and goes on
/// with the next callback, so a forgotten check costs one callback, never the game.
class NoneError : public std::logic_error {
public:
    explicit NoneError(const char* inType);
};

/// Names one life of one tracked object: a place in the table of lives, and who lives there now.
struct LifeId {
    uint32_t place = 0;
    /// Nobody lives at place 0, whose number stays 0.
    uint32_t number = 1;
};

/// The base of whatever is held by `Ref` or receives callbacks: scene objects, components, managers.
/// Main thread only.
class Tracked {
public:
    Tracked() : _life(Begin()) {}
    Tracked(const Tracked&) : Tracked() {}
    Tracked& operator=(const Tracked&) { return *this; }
    virtual ~Tracked() { EndLife(); }

    LifeId Life() const { return _life; }
    static bool IsAlive(LifeId inLife) { return LIVES[inLife.place] == inLife.number; }

protected:
    /// From here on every reference to this object reads as none.
    void EndLife();

private:
    static constexpr uint32_t MOST_ALIVE = 1 << 22;
    static LifeId Begin();

    // All zero at first: anything else would lie in every object file, 16 MB each.
    inline static uint32_t LIVES[MOST_ALIVE];
    LifeId _life;
};

/// A checked handle: reads as none once its object is destroyed. T may be any base or interface of
/// the object; it only has to be complete where the reference is used.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* inObject) : _object(inObject)
    {
        if (inObject)
            _life = inObject->Life();
    }
    Ref(T& inObject) : Ref(&inObject) {}
    /// The object as one of its bases or interfaces.
    template <class U>
    requires(!std::same_as<T, U> && std::convertible_to<U*, T*> && std::derived_from<U, Tracked>)
        Ref(U* inObject)
        : Ref(Ref<U>(inObject))
    {
    }
    template <class U>
    requires(!std::same_as<T, U> && std::convertible_to<U*, T*>) Ref(const Ref<U>& inOther)
        : _object(inOther._object), _life(inOther._life)
    {
    }

    /// The object, or nullptr. No raw pointer may outlive the call it was taken in.
    T* Get() const { return Tracked::IsAlive(_life) ? _object : nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (!Tracked::IsAlive(_life))
            throw NoneError(typeid(Ref).name());
        return *_object;
    }
    explicit operator bool() const { return Tracked::IsAlive(_life); }

    /// The same object as another of its types, or none.
    template <class U> Ref<U> As() const
    {
        Ref<U> result;
        if (T* object = Get(); (result._object = dynamic_cast<U*>(object)))
            result._life = _life;
        return result;
    }

    friend bool operator==(const Ref& inA, const Ref& inB) { return inA.Get() == inB.Get(); }
    friend bool operator==(const Ref& inA, std::nullptr_t) { return !inA; }

private:
    template <class U> friend class Ref;
    T* _object = nullptr;
    LifeId _life;
};
