#pragma once
#include "base/Ref.h"
#include "base/TypeName.h"

// What a controller of the app can hear. The registry of controllers tells each those events whose interface
// it has.

class IController {
public:
    virtual ~IController() = default;
    /// There is one controller of each id at most.
    virtual std::string controllerId() const = 0;
    virtual void InitializeController() = 0;
    virtual void FinalizeController() = 0;
};

/// The lobby is the world map.
class ILobbyUpdatable {
public:
    virtual void OnEnterLobby() = 0;
    virtual void OnLeaveLobby() = 0;
};

class IGamePlay {
public:
    virtual void OnStartGame() = 0;
    virtual void OnFailedGame() = 0;
    virtual void OnClearedGame() = 0;
};

class IFocusUpdatable {
public:
    /// With the seconds that the app was away.
    virtual void OnEnterFocus(float inElapsedTime) = 0;
    virtual void OnLeaveFocus() = 0;
};

/// The base of what watches over the game from outside any scene.
class BaseController : public Tracked, public IController, public ILobbyUpdatable {
public:
    /// The name of its class.
    std::string controllerId() const final { return ReadableTypeName(typeid(*this).name()); }
};
