#pragma once

/// Plays the running stage with a finger, as somebody would who has understood it and doesn't brood: he sees
/// his special blocks and a few of the swaps, and takes what does most for the goals at once. He uses no
/// item.
namespace OrdinaryPlayer {
/// The board waits for a move.
bool IsAsked();
/// Runs the three frames of a drag. Gives the number of swaps that there were to choose from.
int MakeMove();
} // namespace OrdinaryPlayer
