/*
 * Holds a list of receivers for each event key and passes a dispatched event straight to those of
 * its key.
 */
#include "foundation/lifetimes/ObserverManager.h"

ObserverManager& ObserverManager::it()
{
    static ObserverManager manager;
    return manager;
}

void ObserverManager::AddEventListener(Ref<IHashReceiver> inReceiver, EObserverEventKey inKey)
{
    auto& receivers = _receiverList[size_t(inKey)];
    // Dead receivers of this key are cleared out here; until then listenerCount includes them.
    std::erase(receivers, nullptr);
    if (std::find(receivers.begin(), receivers.end(), inReceiver) == receivers.end())
        receivers.push_back(inReceiver);
}

void ObserverManager::RemoveEventListener(Ref<IHashReceiver> inReceiver)
{
    for (auto& receivers : _receiverList)
        std::erase(receivers, inReceiver);
}

void ObserverManager::RemoveEventListener(Ref<IHashReceiver> inReceiver, EObserverEventKey inKey)
{
    std::erase(_receiverList[size_t(inKey)], inReceiver);
}

void ObserverManager::RemoveAllEventListeners()
{
    _receiverList = {};
}

void ObserverManager::Dispatch(EObserverEventKey inKey, const Hashtable& inParam) const
{
    // A copy, so that receivers can join or leave during the call; one that leaves is still told
    // if it lives.
    const auto receivers = _receiverList[size_t(inKey)];
    for (const auto& receiver : receivers)
        if (receiver)
            receiver->ReceiveEvent(inKey, inParam);
}
