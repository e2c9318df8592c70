#pragma once
#include "base/Callback.h"

/// How many callbacks all the events of this thread hold. A test sees by it that a round through the game
/// leaves none behind.
class ListenerCount {
public:
    static int Now() { return _count; }

    ListenerCount() { ++_count; }
    ListenerCount(const ListenerCount&) noexcept { ++_count; }
    ListenerCount& operator=(const ListenerCount&) = default;
    ~ListenerCount() { --_count; }

private:
    static inline thread_local int _count = 0;
};

/// A list of callbacks, called in the order of subscription. A call walks the list as it stood when it
/// began: what is removed meanwhile still gets this round, what is added waits for the next.
template <class... Args> class Event {
public:
    void Add(Callback<Args...> inCallback) { Changeable().push_back({std::move(inCallback)}); }
    template <class T, class F> void Add(T* inOwner, F inCall) { Add(Callback<Args...>(inOwner, inCall)); }

    /// Takes out the last equal callback.
    void Remove(const Callback<Args...>& inCallback)
    {
        auto& list = Changeable();
        auto found = std::find(list.rbegin(), list.rend(), inCallback);
        if (found != list.rend())
            list.erase(std::next(found).base());
    }
    template <class T, class F> void Remove(T* inOwner, F inCall)
    {
        Remove(Callback<Args...>(inOwner, inCall));
    }

    bool Has(const Callback<Args...>& inCallback) const
    {
        return _list && std::find(_list->begin(), _list->end(), inCallback) != _list->end();
    }
    void Clear() { _list = nullptr; }
    bool IsEmpty() const
    {
        return !_list || std::none_of(_list->begin(), _list->end(), [](auto& each) { return bool(each); });
    }

    template <class... Given> void operator()(Given&&... inArgs) const
    {
        const auto round = _list;
        if (!round)
            return;
        for (const auto& callback : *round)
            callback(inArgs...);
    }

private:
    struct Listener : Callback<Args...>, ListenerCount {};
    using List = std::vector<Listener>;

    // Copies the list only when a round is under way; drops the callbacks of the dead on the way.
    List& Changeable()
    {
        if (!_list)
            _list = std::make_shared<List>();
        else if (_list.use_count() > 1)
            _list = std::make_shared<List>(*_list);
        std::erase_if(*_list, [](auto& each) { return !each; });
        return *_list;
    }

    std::shared_ptr<List> _list;
};

/// The message broker: everybody who listens to a kind of message hears it inside the publishing call.
///
///     Messages<MessageOpenedPopup>().Add(this, &WorldMapUI::OnOpenedPopup);
///     Publish(MessageOpenedPopup{count});
template <class Message> Event<const Message&>& Messages()
{
    static Event<const Message&> event;
    return event;
}

template <class Message> void Publish(const Message& inMessage)
{
    Messages<Message>()(inMessage);
}
