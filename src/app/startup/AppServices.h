#pragma once

/// Gives the lower libraries what only the whole app knows: see `GameServices`. Once, when the program
/// starts.
void ProvideAppServices();
