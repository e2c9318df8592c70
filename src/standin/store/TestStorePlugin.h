#pragma once

namespace TestStorePlugin {
/// From now on the test store is this device's store, whatever the build's market. It is reached at the game
/// server's address, and asks the player before each purchase.
void Install();
} // namespace TestStorePlugin
