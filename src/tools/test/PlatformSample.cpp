/*
 * Tries out the device, the store and the messenger from a row of buttons. OnButtonEvent picks the
 * method by index, and the answers come back through callbacks that add lines to m_Log. The store
 * and the device are set up at their first use, each with its own flag. In this class it is
 * LoginInit that chooses the messenger and initializes it, so it belongs before the other
 * messenger buttons.
 */
#include "tools/test/PlatformSample.h"
#include "app/services/AnalyticsManager.h"
#include "engine/interface/Label.h"
#include "foundation/native/Logger.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "foundation/native/MrvFcmInit.h"
#include "payment/store/PaymentService.h"
#include "social/platform/SNSKakao.h"

COMPONENT(PlatformSample);

static std::string Word(bool inIsTrue)
{
    return inIsTrue ? "True" : "False";
}

void PlatformSample::Fields(FieldList& f)
{
    f("m_Log", m_Log)("product", _productId)("main_activity", _mainActivity);
}

void PlatformSample::OnStart()
{
    constexpr ELogType KINDS[] = {ELogType::ERROR, ELogType::EXCEPTION, ELogType::LOG};
    MrvLog::Logger::Init(
        {this, [this](bool inIsSuccess) { PrintLog("MrvLog.Logger.Init " + Word(inIsSuccess)); }}, true,
        KINDS);
    MrvFcmInit::Prepare();
}

void PlatformSample::OnButtonEvent(int inIndex)
{
    // A button's index is its place in this list, so the order has to match the scene.
    // OnUnusedButton fills place 1 and keeps the later ones at their numbers.
    const std::function<void(PlatformSample&)> actions[] = {
        &PlatformSample::OnAppLaunch,
        &PlatformSample::OnUnusedButton,
        [](PlatformSample& ioSample) { ioSample.OnPayment_Get(ioSample._productId); },
        [](PlatformSample& ioSample) { ioSample.OnPayment_Buy(ioSample._productId); },
        &PlatformSample::RegistGcm,
        &PlatformSample::RegistLocalPush,
        &PlatformSample::LoginInit,
        &PlatformSample::LoginKakao,
        &PlatformSample::LogoutKakao,
        &PlatformSample::ShowMessageBlockKakao,
    };
    // A negative index turns into a huge size_t, so one comparison guards both ends: -1 and 10 do
    // nothing.
    if (size_t(inIndex) < std::size(actions))
        actions[inIndex](*this);
}

void PlatformSample::PrintLog(std::string_view inText)
{
    m_Log->SetText(m_Log->GetText() + std::string(inText) + "\n");
}

void PlatformSample::OnAppLaunch()
{
    AnalyticsManager::AppLaunch();
}

// ---- The store

void PlatformSample::OnPayment_Get(const std::string& inProductId)
{
    PaymentService& store = PaymentService::Instance();
    // The exchange returns the old flag and sets it, so Init runs once, whichever payment button
    // comes first. Here the cache is cleared only along with that, while OnPayment_Buy clears it
    // every time.
    if (!std::exchange(_isPaymentInit, true)) {
        store.Init();
        store.ClearCacheAll();
    }
    PrintLog("OnPayment_Get");
    // The success flag is not looked at: an answer without products adds no line.
    const auto print = [this](bool, const PaymentService::Products& inProducts,
                              const PaymentService::Purchases&) {
        for (const auto& [id, product] : inProducts)
            PrintLog("=> " + product.productId);
    };
    store.GetProductInfo({this, print}, ProductIds({inProductId}), {});
}

void PlatformSample::OnPayment_Buy(const std::string& inProductId)
{
    PaymentService& store = PaymentService::Instance();
    if (!std::exchange(_isPaymentInit, true))
        store.Init();
    store.ClearCacheAll();
    PrintLog("OnPayment_Buy " + inProductId);
    const auto print = [this](bool inIsSuccess, const PurchaseInfo* inPurchase) {
        // The result is printed before the null check, so an answer without a purchase still
        // leaves a line.
        PrintLog("=> " + Word(inIsSuccess));
        if (!inPurchase)
            return;
        PrintLog("=> signature : " + inPurchase->signature);
        PrintLog("=> signed_data : " + inPurchase->signed_data);
    };
    store.Purchase({this, print}, inProductId, "ticket", "cam", "inapp");
}

// ---- The device

void PlatformSample::RegistGcm()
{
    PrintLog("RegistGcm : " + MrvFcmInit::Regist().value_or(""));
}

void PlatformSample::RegistLocalPush()
{
    MorvaneNativeExtension& device = MorvaneNativeExtension::Instance();
    // The flag turns true only when Initialize calls back. Until then a press initializes again,
    // and no notification is added before a press that follows the answer.
    if (isInitNative)
        device.AddLocalNotification(0, 10, "TITLE", "MSG", 0, ELocalNotificationType::UPDATE_CURRENT, "", "",
                                    "", 15, 15);
    else
        device.Initialize(_mainActivity, {this, [this](int, const Json&) { isInitNative = true; }});
}

// ---- The messenger

void PlatformSample::LoginInit()
{
    StartRoutine(Co_InitMessenger());
}

Routine PlatformSample::Co_InitMessenger()
{
    PrintLog("Kakao Init");
    SNS::SetPlatform(SNS::EPlatform::KAKAO);
    // The listeners go in before Initialize, so that a login which it brings about at once is
    // printed too.
    SNS::Instance->OnLogin.Add(this, [this] { PrintLog("On Login"); });
    SNS::Instance->OnLogout.Add(this, [this] { PrintLog("On Logout"); });
    SNS::Instance->Initialize();
    // The friends and the user are read only after this wait, since me() is dereferenced without a
    // check.
    co_await Until([] { return SNS::Instance->isLogin(); });
    PrintLog("[SNS] Completed login!");
    PrintLog(Text::Format("FriendList Count : {0}", SNS::Instance->friends.size()));
    // Not all of the user: his token is never shown.
    const SNS::User& me = *SNS::Instance->me();
    PrintLog(Text::Format("me id:{0}\nplayerId:{1}\nnickname:{2}\nallowedMessage:{3}\ncountryISO:{4}",
                          me.id(), me.playerId(), me.nickname(), Word(me.allowedMessage()), me.countryISO()));
}

void PlatformSample::LoginKakao()
{
    SNS::Instance->Login();
}

void PlatformSample::LogoutKakao()
{
    SNS::Instance->Logout();
}

void PlatformSample::ShowMessageBlockKakao()
{
    PrintLog("ShowMessageBlockKakao");
    // Both the messenger and its user can be null here, for instance before a login, so each case
    // is told in the log and ends the method.
    SNSKakao* messenger = SNSKakao::Current();
    if (!messenger)
        return PrintLog("Not Kakao");
    if (!messenger->me())
        return PrintLog("SNS.Instance.me == null");
    PrintLog("before - allowedMessage " + Word(messenger->me()->allowedMessage()));
    // Added before the dialog opens, so its answer can't be missed. RefreshStatus takes the
    // listener off again; otherwise each further press would make one answer print more lines.
    messenger->OnChangedMessageStatus.Add(this, &PlatformSample::RefreshStatus);
    messenger->ShowMessageBlockDialog();
}

void PlatformSample::RefreshStatus(bool inIsAllowed)
{
    SNS::Instance->OnChangedMessageStatus.Remove(this, &PlatformSample::RefreshStatus);
    PrintLog("after2 - allowedMessage " + Word(inIsAllowed));
}
