#include "app/popups/SimplePopup.h"
#include "app/popups/CommonPopupController.h"
#include "base/Log.h"
#include "ui/PopupManager.h"

using EButtonType = PopupSimple::EButtonType;

namespace {
/// IN_TURN: at once, or after the dialog that is open. NOW: at once, or never if a dialog is open. RESERVED:
/// after whatever popup is on top.
enum EWhen { IN_TURN, NOW, RESERVED };

/// Whether one of the dialogs that are open or wait belongs above the busy spinner. Then those before it go
/// there as well: the spinner may stay until that one is answered, and no finger reaches what lies below the
/// spinner.
bool ARE_ON_TOP = false;

void Open(EButtonType inButtons, const std::string& inText, const Callback<>& inYes, const Callback<>& inNo,
          const SimplePopup::Options& inOptions, EWhen inWhen)
{
    PopupManager& popups = PopupManager::Instance();
    const auto open = popups.GetPopup<PopupSimple>();
    ARE_ON_TOP = inOptions.isLoadingLayer || (open && ARE_ON_TOP);
    if (open && ARE_ON_TOP)
        open->Lift();
    const auto created = Callback<MrvPopup&>::Free([isOnTop = inOptions.isLoadingLayer](MrvPopup& inPopup) {
        if (isOnTop || ARE_ON_TOP)
            static_cast<PopupSimple&>(inPopup).Lift();
    });
    const auto closed = Callback<const Hashtable&>::Free(
        [=](const Hashtable& inParam) { (inParam.Get<bool>("result") ? inYes : inNo)(); });
    const Hashtable param = {{"text", inText},
                             {"buttonType", inButtons},
                             {"titleText", inOptions.titleText},
                             {"yesButtonText", inOptions.yesButtonText},
                             {"noButtonText", inOptions.noButtonText},
                             {"isBackYes", inOptions.isBackYes},
                             {"prize", inOptions.prize},
                             {"soundType", inOptions.soundType}};
    if (inWhen == RESERVED || (inWhen == IN_TURN && open))
        popups.Reserve<PopupSimple>(created, closed, param);
    else
        popups.Show<PopupSimple>(created, closed, param);
}
} // namespace

void SimplePopup::Alert(const std::string& inText, Callback<> inCallback, const Options& inOptions)
{
    Log::Info("[SIMPLE_POPUP_Alert]" + inText);
    Open(EButtonType::OK, inText, inCallback, inCallback, inOptions, IN_TURN);
}

void SimplePopup::Alert_WithExit(const std::string& inText, Callback<> inYesCallback, Callback<> inNoCallback,
                                 const Options& inOptions)
{
    Log::Info("[SIMPLE_POPUP_Confirm]" + inText);
    Open(EButtonType::OK_Exit, inText, inYesCallback, inNoCallback, inOptions, IN_TURN);
}

void SimplePopup::Alert_YesNo(const std::string& inText, Callback<> inYesCallback, Callback<> inNoCallback,
                              const Options& inOptions)
{
    Open(EButtonType::Yes_No, inText, inYesCallback, inNoCallback, inOptions, IN_TURN);
}

void SimplePopup::ConfirmReserved(const std::string& inText, Callback<> inYesCallback,
                                  Callback<> inNoCallback, const Options& inOptions)
{
    Open(EButtonType::Yes_No, inText, inYesCallback, inNoCallback, inOptions, RESERVED);
}

// ---- Without waiting

void CommonPopupController::Alert(const std::string& inText, Callback<> inCallback,
                                  const Options& inOptions) const
{
    Log::Info("[SIMPLE_POPUP_Alert]" + inText);
    Open(EButtonType::OK, inText, inCallback, inCallback, inOptions, NOW);
}

void CommonPopupController::ConfirmOneButton(const std::string& inText, Callback<> inYesCallback,
                                             Callback<> inNoCallback, const Options& inOptions) const
{
    Log::Info("[SIMPLE_POPUP_Confirm]" + inText);
    Open(EButtonType::OK_Exit, inText, inYesCallback, inNoCallback, inOptions, NOW);
}

void CommonPopupController::Confirm(const std::string& inText, Callback<> inYesCallback,
                                    Callback<> inNoCallback, const Options& inOptions) const
{
    Open(EButtonType::Yes_No, inText, inYesCallback, inNoCallback, inOptions, NOW);
}
