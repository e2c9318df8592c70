#pragma once

/// What a running stage provides for the rules: the T that was made last answers. Without any, a plain T
/// does, which stands for no stage.
template <class T> class InPlay {
public:
    static T& It() { return CURRENT ? static_cast<T&>(*CURRENT) : None(); }
    InPlay(const InPlay&) = delete;
    InPlay& operator=(const InPlay&) = delete;

protected:
    InPlay() { CURRENT = this; }
    ~InPlay()
    {
        if (CURRENT == this)
            CURRENT = nullptr;
    }

private:
    static T& None()
    {
        static T none;
        return none;
    }

    inline static InPlay* CURRENT = nullptr;
};
