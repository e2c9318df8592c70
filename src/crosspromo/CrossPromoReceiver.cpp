#include "crosspromo/CrossPromoReceiver.h"
#include "app/popups/SimplePopup.h"
#include "crosspromo/Manager.h"
#include "engine/Device.h"
#include "foundation/GameServices.h"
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

// After a failure too: the manager has the tables of the last time.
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

// A refresh before anybody listens would announce to nobody, and never again.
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

// Each is announced only once, so none that still waits may be dropped.
void CrossPromoReceiver::HandleOnShowCompletePopup(const std::vector<int>& inSuccessPromoIds)
{
    _completed.insert(_completed.end(), inSuccessPromoIds.begin(), inSuccessPromoIds.end());
    if (!_showing.IsRunning())
        _showing = StartRoutine(Co_ShowXPromotionComplete());
}

Routine CrossPromoReceiver::Co_ShowXPromotionComplete()
{
    for (; !_completed.empty(); _completed.pop_front()) {
        co_await Until([] { return WorldMap && WorldMap->IsActive(); });
        _isAlertOpen = true;
        SimplePopup::Alert(Manager::GetXPromoContents(std::to_string(_completed.front())),
                           {this, &CrossPromoReceiver::OnAlertClosed}, {.isLoadingLayer = true});
        co_await Until([this] { return !_isAlertOpen; });
    }
}

void CrossPromoReceiver::OnAlertClosed()
{
    _isAlertOpen = false;
    const auto* promo = Manager::GetXpromo(_completed.front());
    if (const auto* record = Manager::GetUserPromo(_completed.front());
        record && promo && promo->src_app_id == APP_ID)
        Manager::SendXPromoRewardConfirmDone(*record);
}
