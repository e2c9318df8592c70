#include "app/startup/AppServices.h"
#include "app/bundles/WorldMapAssetBundleManager.h"
#include "app/popups/SimpleLoading.h"
#include "app/popups/SimplePopup.h"
#include "app/scenes/AppManager.h"
#include "app/scenes/LoadingManager.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/AES.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/items/popups/PopupInGameStart.h"
#include "puzzle/session/InGameDataManager.h"
#include "puzzle/session/InGameManagerHandler.h"
#include "puzzle/session/InGameStarter.h"
#include "server/data/statics/Statics.h"
#include "social/HeartSimulator.h"
#include "social/platform/SNS.h"
#include "ui/PopupManager.h"

void ProvideAppServices()
{
    AES::Initalize(MrvBuildSettings::Instance().aes_key);
    Statics::Instance().AnswerServices();
    Services.BundledAsset = [](const std::string& inAddress, std::string_view inType,
                               std::string_view inName) {
        return WorldMapAssetBundleManager::Instance()->GetObject(inType, inAddress, inName);
    };

    // Until the title chooses the messenger.
    SNS::SetPlatform(SNS::EPlatform::STANDALONE);
    SNS::AnswerServices();
    Services.AreHeartsFull = [] { return HeartSimulator::Instance().IsFull(); };

    Services.ShowMessage = [](auto& inText, Callback<> inOnClosed) {
        SimplePopup::Alert(inText, inOnClosed);
    };
    Services.ShowFailure = [](auto& inText, Callback<> inOnClosed) {
        SimplePopup::Alert(inText, inOnClosed,
                           {.soundType = PopupSimple::ESoundType::fail, .isLoadingLayer = true});
    };
    Services.AskToRetry = [](auto& inText, Callback<bool> inOnAnswer) {
        const auto answer = [&](bool inIsYes) { return Callback<>::Free([=] { inOnAnswer(inIsYes); }); };
        SimplePopup::Alert_YesNo(inText, answer(true), answer(false),
                                 {.yesButtonText = "BT_RETRY", .isLoadingLayer = true});
    };
    Services.GoToTitle = [] { AppManager::GoToTitle(false); };
    Services.GoToMarket = AppManager::GoToMarket;
    Services.Quit = AppManager::Quit;
    Services.CrossBlocksMade = [] {
        return InGameDataManager::It().GetCreatedSpecialBlockType(EBlockType::SPECIAL_CROSS);
    };
    Services.ReserveStageStart = [](const std::string& inStageId) {
        InGameStarter::Load(inStageId);
        PopupManager::Instance().Reserve<PopupInGameStart>({}, {},
                                                           {{PopupInGameStart::EParam::STAGE_ID, inStageId}});
    };
    Services.EndStage = [] { InGameManagerHandler::Clear(false); };

    Services.ShowLoading = [](bool inIsShown) {
        SimpleLoading& spinner = SimpleLoadingManager::Instance();
        inIsShown ? spinner.Show() : spinner.Hide();
    };
    Services.IsSceneBeingLeft = [] { return LoadingManager::Instance().IsSceneLoading(); };
    Services.IsLoading = [] {
        return SimpleLoadingManager::Instance().IsShowing() || LoadingManager::Instance().IsShowing();
    };
}
