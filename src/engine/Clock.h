#pragma once
#include "base/Common.h"

/// The clocks of the game, in seconds. All but the real one stand still while the app is in the background.
namespace Clock {
/// How long this frame lasts in the game's time: scaled, and capped so that nothing jumps after one long
/// frame.
float Delta();
/// The same, smoothed over the last frames.
float SmoothDelta();
/// The game's time since the start: the sum of all deltas.
double Now();
/// The game's time since the last scene was loaded; one value a frame.
double SinceSceneLoad();
/// The sum of all frames' lengths, whatever the scale: for what follows the hand, such as the camera's drag
/// and glide. With frames of a fixed length it has the same values in every run, which `Real` hasn't.
double Unscaled();
/// Real time since the start; it runs on in the background, and while the machine sleeps.
double Real();
int64_t Frame();

/// 1 is normal, 2 twice as fast, 0 stands still.
float Scale();
void SetScale(float inScale);

/// Every frame lasts this long from now on, whatever the real time; 0 goes back to real time.
void FixDelta(float inSeconds);
float FixedDelta();
/// Called by the frame loop.
void BeginFrame();
void BeginScene();
} // namespace Clock
