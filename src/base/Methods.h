#pragma once
#include "base/Callback.h"
#include "base/Fields.h"

/// A class names the methods that clips, buttons of a template and the native side may call by name:
///
///     void Methods(MethodList& m) override
///     { m("LastOpen", &MrvPopup::LastOpen)("PlaySound", &MrvPopup::PlaySound); }
///
/// Such a method takes nothing, or one value that is read from text.
class MethodList {
public:
    MethodList(Tracked& inReceiver, std::string_view inName) : _receiver(inReceiver), _name(inName) {}

    template <class T, class... Args>
    MethodList& operator()(std::string_view inName, void (T::*inMethod)(Args...))
    {
        static_assert(sizeof...(Args) <= 1, "a method that is called by name takes one value at most");
        if (inName == _name && !_found)
            _found = {&_receiver, [receiver = dynamic_cast<T*>(&_receiver),
                                   inMethod]([[maybe_unused]] std::string_view inText) {
                          (receiver->*inMethod)(ReadAs<Args>(inText)...);
                      }};
        return *this;
    }

    /// The method of that name, bound to the receiver; an empty callback when the list has none.
    const Callback<std::string_view>& Found() const { return _found; }

private:
    template <class Arg> static std::remove_cvref_t<Arg> ReadAs(std::string_view inText)
    {
        std::remove_cvref_t<Arg> value{};
        if constexpr (std::is_same_v<decltype(value), std::string_view>)
            value = inText;
        else
            TextForm<decltype(value)>::Read(inText, value);
        return value;
    }

    Tracked& _receiver;
    std::string_view _name;
    Callback<std::string_view> _found;
};
