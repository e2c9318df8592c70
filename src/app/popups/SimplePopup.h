#pragma once
#include "app/popups/PopupSimple.h"
#include "engine/draw/Sprite.h"

/// Tells the player something, or asks him. Texts are keys of texts or finished texts. A dialog waits while
/// another one is open. One that closes without an answer counts as no.
///
///     SimplePopup::Alert("E_NOT_ENOUGH");
///     SimplePopup::Alert_YesNo("ALERT_GUEST_LOGIN_CONTENT", {this, &TitleSceneMain::LoginAsGuest});
namespace SimplePopup {
/// What a dialog may have otherwise than most.
struct Options {
    std::string titleText, yesButtonText, noButtonText;
    PopupSimple::ESoundType soundType = PopupSimple::ESoundType::normal;
    /// Lies above the busy spinner and the overlay of a scene change as well.
    bool isLoadingLayer = false;
    /// The back key answers yes: for a question whose no can't be taken back.
    bool isBackYes = false;
    /// What the player has won: shown above the text, and celebrated.
    Asset<Sprite> prize;
};

/// One button.
void Alert(const std::string& inText, Callback<> inCallback = {}, const Options& inOptions = {});
/// One button, and a cross that means no.
void Alert_WithExit(const std::string& inText, Callback<> inYesCallback, Callback<> inNoCallback = {},
                    const Options& inOptions = {});
void Alert_YesNo(const std::string& inText, Callback<> inYesCallback, Callback<> inNoCallback = {},
                 const Options& inOptions = {});
/// Waits until whatever popup is on top has closed.
void ConfirmReserved(const std::string& inText, Callback<> inYesCallback, Callback<> inNoCallback = {},
                     const Options& inOptions = {});
} // namespace SimplePopup
