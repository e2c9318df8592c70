#pragma once
#include "base/Common.h"

class Hashtable;

/// Published when the return to the title begins: the town stops all that moves in it.
struct MessageGoingToTitle {};

/// The ways out of the game, from wherever it is.
namespace AppManager {
/// Everything begins anew. With cleanCache the device also forgets what it remembered.
void GoToTitle(bool cleanCache);
void Quit();
inline void CloseApp()
{
    Quit();
}
/// Asks whether to quit, unless it asks already. With setViewCameraNull above all cameras.
void ShowExitAppPopup(bool setViewCameraNull);
void OnPopupExitAppClosed(const Hashtable& inData);
/// The game's page in the store.
void GoToMarket();

/// What the game was started with, and where the player found it; the native plugin tells both.
inline std::string appParam, installReferrer;
} // namespace AppManager
