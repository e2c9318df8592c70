#pragma once
#include "app/popups/SimplePopup.h"
#include "foundation/lifetimes/Answer.h"

/// What the steps of the start wait for, so that each reads from top to bottom.
namespace StartUp {
/// Dialogs above everything.
Routine Co_Alert(std::string inText);
Routine Co_Ask(std::string inText, std::string inYes, std::string inNo, bool& outIsYes);
/// Until the popup has closed; at once, with false, when the stack refuses it.
Routine Co_Popup(const ComponentType& inType, Hashtable inParam, bool inIsAboveCameras, bool& outWasShown);
/// The start goes no further: the game quits, or the scene changes.
Routine Co_Halt();
} // namespace StartUp
