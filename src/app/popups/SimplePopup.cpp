#include "app/popups/SimplePopup.h"
#include "base/Log.h"
#include "ui/PopupManager.h"

using EButtonType = PopupSimple::EButtonType;

namespace {
void Open(EButtonType inButtons, const std::string& inText, const Callback<>& inYes, const Callback<>& inNo,
          const SimplePopup::Options& inOptions, bool inIsReserved)
{
    const auto created = Callback<MrvPopup&>::Free([isOnTop = inOptions.isLoadingLayer](MrvPopup& inPopup) {
        if (isOnTop)
            static_cast<PopupSimple&>(inPopup).Lift();
    });
    const auto closed = Callback<const Hashtable&>::Free(
        [=](const Hashtable& inParam) { (inParam.Get<bool>("result") ? inYes : inNo)(); });
    const Hashtable param = {{"text", inText},
                             {"buttonType", inButtons},
                             {"titleText", inOptions.titleText},
                             {"yesButtonText", inOptions.yesButtonText},
                             {"noButtonText", inOptions.noButtonText},
                             {"soundType", inOptions.soundType}};
    PopupManager& popups = PopupManager::Instance();
    if (inIsReserved || popups.GetPopup<PopupSimple>())
        popups.Reserve<PopupSimple>(created, closed, param);
    else
        popups.Show<PopupSimple>(created, closed, param);
}
} // namespace

void SimplePopup::Alert(const std::string& inText, Callback<> inCallback, const Options& inOptions)
{
    Log::Info("[SIMPLE_POPUP_Alert]" + inText);
    Open(EButtonType::OK, inText, inCallback, inCallback, inOptions, false);
}

void SimplePopup::Alert_WithExit(const std::string& inText, Callback<> inYesCallback, Callback<> inNoCallback,
                                 const Options& inOptions)
{
    Log::Info("[SIMPLE_POPUP_Confirm]" + inText);
    Open(EButtonType::OK_Exit, inText, inYesCallback, inNoCallback, inOptions, false);
}

void SimplePopup::Alert_YesNo(const std::string& inText, Callback<> inYesCallback, Callback<> inNoCallback,
                              const Options& inOptions)
{
    Open(EButtonType::Yes_No, inText, inYesCallback, inNoCallback, inOptions, false);
}

void SimplePopup::ConfirmReserved(const std::string& inText, Callback<> inYesCallback,
                                  Callback<> inNoCallback, const Options& inOptions)
{
    Open(EButtonType::Yes_No, inText, inYesCallback, inNoCallback, inOptions, true);
}
