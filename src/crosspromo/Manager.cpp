#include "crosspromo/Manager.h"
#include "base/Log.h"
#include "crosspromo/UrlImageLoader.h"
#include "crosspromo/Util.h"
#include "engine/Device.h"
#include "engine/SceneObject.h"
#include "engine/files/Preferences.h"

namespace CrossPromotion {
namespace {
/// "[12,13]": the ids stand without quotes.
constexpr const char* KEY_ShowedPromoList = "ShowedPromoList";

Manager::Texts LoadShowedPromos()
{
    const auto ids = FromJson<Manager::Texts>(
        Json::Parse(Preferences::GetText(KEY_ShowedPromoList, "[]"), KEY_ShowedPromoList));
    if (ids.empty())
        Preferences::Delete(KEY_ShowedPromoList);
    return ids;
}

std::vector<int> PromoIdsOf(const std::vector<Server::UserPromo>& inRecords)
{
    std::vector<int> ids;
    for (const auto& record : inRecords)
        ids.push_back(record.promo_id);
    return ids;
}

/// The record's promotion, as long as neither of the two is over.
const Static::Xpromo* LivePromotionOf(const Server::UserPromo& inRecord)
{
    const Static::Xpromo* promo = Manager::GetXpromo(inRecord.promo_id);
    return promo && !Manager::CheckExpried(inRecord.expired) &&
                   promo->IsAvailableWithIOS(TimeManager::GetUtcNow())
               ? promo
               : nullptr;
}
} // namespace

void Manager::Init(InitCallback inOnInit, DEPLOY inDeploy, std::optional<std::string> inPlatformId,
                   int inAppId, std::string inClientVersion, std::string inDeviceId, ANDROID_MARKET inMarket,
                   CheckError inCheckError)
{
    UrlImageLoader::Init();
    if (!singleton) {
        SceneObject& object = SceneObject::Create("XPromoServerRequestManager");
        object.KeepAcrossScenes();
        singleton = object.AddComponent<Manager>();
        singleton->_serverRequest = object.AddComponent<Server::Request>();
        singleton->_showPromoReward = LoadShowedPromos();
    }
    Manager& it = *singleton;
    it.OnInit = inOnInit;
    it._deploy = inDeploy;
    it._appId = inAppId;
    it._platformId = std::move(inPlatformId);
    if (Device::PLATFORM == Device::EPlatform::ANDROID)
        it._market = inMarket;
    it.model = {};
    it.statics = {};
    it._clientVersion = std::move(inClientVersion);
    it._currentStage = 0;
    it.isInitDone = false;
    it.CheckErrorListener = inCheckError ? std::move(inCheckError) : CheckError([](auto&) { return true; });
    it._serverRequest->Initialize(singleton, std::move(inDeviceId));
    GetStatics({singleton, &Manager::OnStaticsFetched}, it.statics.GetLocalSavedVersions());
    Log::Info("CrossPromotion::Manager::Init()->크프 라이브러리가 초기화 되었습니다. v1.2.0(09.29)");
}

void Manager::OnStaticsFetched(bool inIsSuccess)
{
    if (inIsSuccess)
        GetAllUserPromo({this, &Manager::EndInit});
    else
        EndInit(false);
}

void Manager::EndInit(bool inIsSuccess)
{
    isInitDone = inIsSuccess;
    OnInit(inIsSuccess);
}

bool Manager::IsInitialized()
{
    Log::Info("CrossPromosion::Manager Initialized()");
    return singleton && singleton->isInitDone;
}

void Manager::AddListener_ShowCompletePopup(ShowCompletePopup inCallback)
{
    if (singleton)
        singleton->OnShowCompletePopup = inCallback;
}

void Manager::AddListener_SessionCallback(SessionCallback inCallback)
{
    if (singleton)
        singleton->OnSessionCallback = inCallback;
}

// ---- Fulfilled

void Manager::StartSession()
{
    if (singleton)
        GetAllUserPromo({singleton, &Manager::OnRefreshed});
}

// When there is something to report, the announcement waits for the end of that.
void Manager::OnRefreshed(bool)
{
    SendInstallEvent();
    SendStageClearEvent(_currentStage);
    if (SendToServerCompleteXPromo())
        return OnSessionCallback(false);
    const auto completed = CheckExistCompleteXPromotion();
    if (OnSessionCallback) {
        OnSessionCallback(true);
        OnShowCompletePopup(PromoIdsOf(completed));
    }
}

bool Manager::SendStageClearEvent(int inCurrentStage)
{
    singleton->_currentStage = inCurrentStage;
    return ApplyXPromoValue(Type::STAGE_CLEAR, inCurrentStage);
}

bool Manager::ApplyXPromoValue(Type inType, int inValue)
{
    auto& fulfilled = singleton->userPromoSetByType[int(inType)];
    for (const auto& [id, record] : singleton->model.userPromoSet) {
        const Xpromo* promo = record.IsRunning() ? LivePromotionOf(record) : nullptr;
        if (!promo || promo->dest_app_id != MyAppId() || promo->rqre_key != RequiredKey::ALL[int(inType)])
            continue;
        if (inType == Type::STAGE_PLAY)
            IncreasePlayCount(record, inValue);
        const int reached = inType == Type::STAGE_PLAY ? GetPlayCount(id) : inValue;
        if ((inType == Type::INSTALL || reached >= promo->rqre_value) && !fulfilled.Has(id))
            fulfilled[id] = record;
    }
    return std::ranges::any_of(singleton->userPromoSetByType, [](auto& inSet) { return !inSet.empty(); });
}

void Manager::IncreasePlayCount(const UserPromo& inUserPromo, int inPromoValue)
{
    UserPromo* stored = singleton->model.userPromoSet.Find(inUserPromo.id);
    if (!inUserPromo.IsRunning() || !stored)
        return;
    stored->val = std::to_string(int64_t(Util::IntValue(stored->val)) + inPromoValue);
    stored->valueChanged = true;
    UpdateUserPromoVals();
}

int Manager::GetPlayCount(const std::string& inUserPromoId)
{
    const UserPromo* stored = singleton->model.userPromoSet.Find(inUserPromoId);
    return stored ? Util::IntValue(stored->val) : 0;
}

// ---- Reported

bool Manager::SendToServerCompleteXPromo()
{
    Texts ids;
    for (const auto& fulfilled : singleton->userPromoSetByType)
        for (const auto& [id, record] : fulfilled)
            if (const Xpromo* promo = GetXpromo(record.promo_id);
                !record.IsCompleted() && promo && promo->dest_app_id == MyAppId())
                ids.push_back(id);
    if (!ids.empty())
        RequestCompleteUserPromos({singleton, &Manager::OnReported}, ids);
    return !ids.empty();
}

void Manager::OnReported(bool)
{
    const auto completed = CheckExistCompleteXPromotion();
    for (const UserPromo& record : completed)
        UpdateUserPromoSetByType(record);
    OnShowCompletePopup(PromoIdsOf(completed));
}

void Manager::UpdateUserPromoSetByType(const UserPromo& inUserPromo)
{
    for (auto& fulfilled : userPromoSetByType)
        if (UserPromo* waiting = fulfilled.Find(inUserPromo.id))
            *waiting = inUserPromo;
}

// ---- Announced and confirmed

std::vector<Server::UserPromo> Manager::CheckExistCompleteXPromotion()
{
    std::vector<UserPromo> completed;
    for (const auto& [id, record] : singleton->model.userPromoSet) {
        const Xpromo* promo =
            record.IsCompleted() && !record.IsConfirmed() ? LivePromotionOf(record) : nullptr;
        if (promo && (promo->src_app_id == MyAppId() || promo->dest_app_id == MyAppId()) &&
            std::ranges::count(singleton->_showPromoReward, id) == 0)
            completed.push_back(record);
    }
    return completed;
}

void Manager::RegistShowedPromo(const std::string& inUserPromoId)
{
    singleton->_showPromoReward.push_back(inUserPromoId);
    Preferences::Set(KEY_ShowedPromoList, "[" + Text::Join(singleton->_showPromoReward, ",") + "]");
}

void Manager::SendXPromoRewardConfirmDone(const std::vector<UserPromo>& inUserPromos)
{
    for (const UserPromo& record : inUserPromos) {
        UserPromo* stored = singleton->model.userPromoSet.Find(record.id);
        const Xpromo* promo = GetXpromo(record.promo_id);
        if (!stored || stored->IsConfirmed() || (promo && promo->src_app_id != MyAppId()))
            continue;
        stored->val = std::to_string(UserPromo::CONFIRMED);
        stored->valueChanged = true;
    }
    UpdateUserPromoVals();
}
} // namespace CrossPromotion
