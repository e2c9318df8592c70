#pragma once
#include "base/Callback.h"
#include "foundation/lifetimes/BaseController.h"

/// Keeps players out while the server is being worked on.
class MaintenanceController : public BaseController, public IFocusUpdatable {
public:
    /// True while it is: the player is told then, and the start goes no further.
    bool CheckMaintenance(Callback<> onRead = {});

    void InitializeController() override {}
    void FinalizeController() override {}
    void OnEnterLobby() override {}
    void OnLeaveLobby() override {}
    void OnEnterFocus(float inElapsedTime) override;
    void OnLeaveFocus() override {}
};
