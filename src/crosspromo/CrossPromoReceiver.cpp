#include "crosspromo/CrossPromoReceiver.h"
#include "app/popups/SimplePopup.h"
#include "crosspromo/Manager.h"
#include "engine/Device.h"
#include "foundation/GameServices.h"
#include "foundation/lifetimes/Answer.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "server/client/model/ServerModel.h"

using CrossPromotion::Manager;

CrossPromotion::DEPLOY CrossPromoReceiver::deploy()
{
    using enum CrossPromotion::DEPLOY;
    return MrvBuildSettings::IsDev() ? DEV : MrvBuildSettings::IsStage() ? STAGE : SERVICE;
}

std::string CrossPromoReceiver::DEVICE_ID()
{
    return Device::UniqueId();
}

std::optional<std::string> CrossPromoReceiver::PLATFORM_ID()
{
    const auto user = Services.SignedInUser();
    return user ? std::optional(user->id) : std::nullopt;
}

void CrossPromoReceiver::InitManager(Callback<bool> inOnInit)
{
    Manager::Init(inOnInit, deploy(), PLATFORM_ID(), APP_ID, CLIENT_VERSION, DEVICE_ID(), market);
}

void CrossPromoReceiver::OnStart()
{
    InitManager({this, &CrossPromoReceiver::OnInitComplete});
}

// Goes on after a failure, too: the manager has the tables of the last time.
void CrossPromoReceiver::OnInitComplete(bool)
{
    Manager::AddListener_ShowCompletePopup({this, &CrossPromoReceiver::HandleOnShowCompletePopup});
    Manager::AddListener_SessionCallback({this, &CrossPromoReceiver::OnRefreshedSession});
    _isListening = true;
    Manager::SendStageClearEvent(ServerModel::Instance().currentStage() - 1);
    Manager::StartSession();
}

void CrossPromoReceiver::OnStageEnd(int inPlayStage, int inPlayCount)
{
    if (!Manager::IsInitialized())
        return;
    Manager::SendStageClearEvent(inPlayStage);
    if (inPlayCount > 0)
        Manager::SendStagePlayEvent(inPlayCount);
    Manager::StartSession();
}

// A session that began before this listens would announce the completed promotions to nobody.
void CrossPromoReceiver::OnFocus(bool inHasFocus)
{
    if (!inHasFocus)
        Manager::EndSession();
    else if (_isListening)
        Manager::StartSession();
}

// The listeners end with their owner.
void CrossPromoReceiver::OnDestroy()
{
    Manager::EndSession();
}

void CrossPromoReceiver::HandleOnShowCompletePopup(const std::vector<int>&)
{
    if (!_showing.IsRunning())
        _showing = StartRoutine(Co_ShowXPromotionComplete());
}

Routine CrossPromoReceiver::Co_ShowXPromotionComplete()
{
    while (true) {
        co_await Until([] {
            return WorldMap && WorldMap->IsActive() && !Services.IsLoading() && !Services.IsStoryPlaying();
        });
        const auto completed = Manager::CheckExistCompleteXPromotion();
        if (completed.empty())
            co_return;
        const auto& record = completed.front();
        Answer isRead;
        SimplePopup::Alert(Manager::GetXPromoContents(std::to_string(record.promo_id)), isRead.Yes(),
                           {.isLoadingLayer = true});
        // An alert that went away with its scene is shown again.
        if (co_await isRead) {
            Manager::RegistShowedPromo(record.id);
            Manager::SendXPromoRewardConfirmDone(record);
        } else {
            co_await NextFrame{};
        }
    }
}
