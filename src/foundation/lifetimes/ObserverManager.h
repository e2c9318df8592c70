#pragma once
#include "base/Ref.h"
#include "foundation/helpers/Hashtable.h"

/// Events that concern the whole app. Those without a note are raised by nobody.
enum class EObserverEventKey {
    WORLD_MAP_WARP,
    WORLD_MAP_SNAP_SHOT,
    SNAP_SHOT_FOR_POPUP,
    WORLD_MAP_UI_CHECKER,
    MINI_MAP_CLOSE,
    /// A button was pressed: "gameobject".
    FOLD_PORTRAIT,
    UPDATE_CAPTAIN,
    WORLD_MAP_UNLOCK_COMPLETE,
    TREASURE_UPDATE,
    TUTORIAL,
    SERVER_COSTUME_UPDATE,
    GAIN_COLLECTION_REWARD,
    /// "status": whether the app has the focus.
    APPLICATION_FOCUS,
    /// "status": whether the app pauses.
    APPLICATION_PAUSE,
    /// The session was refreshed after the focus came back.
    REFRESH_SESSION,
    /// The app was away for longer than the server allows.
    NEED_REBOOT,
    /// "newMessage": 1 when the mailbox holds unread messages, else 0.
    POST_STAT,
    REFRESH_RECEIVE_HEART_BOX,
    COUNT
};

class IHashReceiver {
public:
    /// The table is empty for events that carry nothing.
    virtual void ReceiveEvent(EObserverEventKey inEventKey, const Hashtable& inParam) = 0;
};

/// Tells everybody who listens to a key of events.
class ObserverManager {
public:
    static ObserverManager& it();

    /// Whoever listens already keeps the place.
    void AddEventListener(Ref<IHashReceiver> inReceiver, EObserverEventKey inKey);
    void RemoveEventListener(Ref<IHashReceiver> inReceiver);
    void RemoveEventListener(Ref<IHashReceiver> inReceiver, EObserverEventKey inKey);
    void RemoveAllEventListeners();
    int listenerCount() const
    {
        int count = 0;
        for (const auto& receivers : _receiverList)
            count += int(receivers.size());
        return count;
    }
    /// In the order in which they came. Who comes during the call hears the next one.
    void Dispatch(EObserverEventKey inKey, const Hashtable& inParam = {}) const;

private:
    std::array<std::vector<Ref<IHashReceiver>>, size_t(EObserverEventKey::COUNT)> _receiverList;
};
