#include "app/startup/Waits.h"
#include "ui/PopupManager.h"

Routine StartUp::Co_Alert(std::string inText)
{
    Answer closed;
    SimplePopup::Alert(inText, closed.Yes(), {.isLoadingLayer = true});
    co_await closed;
}

Routine StartUp::Co_Ask(std::string inText, std::string inYes, std::string inNo, bool& outIsYes)
{
    Answer answer;
    SimplePopup::Alert_YesNo(inText, answer.Yes(), answer.No(),
                             {.yesButtonText = inYes, .noButtonText = inNo, .isLoadingLayer = true});
    outIsYes = co_await answer;
}

Routine StartUp::Co_Popup(const ComponentType& inType, Hashtable inParam, bool inIsAboveCameras,
                          bool& outWasShown)
{
    Answer closed;
    const auto created = Callback<MrvPopup&>::Free([=](MrvPopup& inPopup) {
        if (inIsAboveCameras)
            inPopup.SetViewCamera(nullptr);
    });
    PopupManager::Instance().Show({&inType, created, closed.Yes<const Hashtable&>(), inParam});
    outWasShown = co_await closed;
}

Routine StartUp::Co_Halt()
{
    co_await Until([] { return false; });
}
