#pragma once

/// The ways out of the game, from wherever it is.
namespace AppManager {
/// Everything begins anew. With cleanCache the device also forgets what it remembered.
void GoToTitle(bool cleanCache);
void Quit();
/// The game's page in the store.
void GoToMarket();
} // namespace AppManager
