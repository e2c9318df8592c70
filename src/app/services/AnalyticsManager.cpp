#include "app/services/AnalyticsManager.h"
#include "foundation/settings/MrvAttributionConfiguration.h"
#include "server/client/model/ServerModel.h"

namespace {
void Send(const std::string& inEvent, const std::string& inData = "")
{
    if (AttributionService::Current)
        AttributionService::Current->Send(inEvent, inData);
}

void SendStage(int inStage, const char* inWhat)
{
    Send(Text::Format("Level_{0}_{1}", inStage, inWhat));
}

void SendShop(const char* inShop, AnalyticsManager::Path inFrom)
{
    constexpr const char* PATHS[] = {"UI", "No_CASH", "FAIL", "HEART_SHOP", "MISSION", "START"};
    const std::string level = ServerModel::Instance().user_attr->level;
    Send(inShop, Json().Set("path", PATHS[int(inFrom)]).Set("level", level).ToText());
}
} // namespace

void AnalyticsManager::AppLaunch()
{
    Send("AppLaunch");
}
void AnalyticsManager::Kakao_Login_Try()
{
    Send("Kakao_Login_Try");
}
void AnalyticsManager::Kakao_Login_Complete()
{
    Send("Kakao_Login_Complete");
}

// The one value that goes as a number, which `Json` doesn't write.
void AnalyticsManager::DailyBonus(int inDay)
{
    Send("DailyBonus", Text::Format(R"({{"{0}day_reward":1}})", inDay));
}

void AnalyticsManager::Purchase(const std::string& inMarket, const std::string& inPrice,
                                const std::string& inPaymentId, const std::string& inCurrency,
                                const std::string& inPayType)
{
    Json data;
    data.Set("market", inMarket).Set("price", inPrice).Set("payment_id", inPaymentId);
    Send("Purchase", data.Set("currency", inCurrency).Set("pay_type", inPayType).ToText());
}

void AnalyticsManager::Level_N_Start(int inStage)
{
    SendStage(inStage, "Start");
}
void AnalyticsManager::Level_N_Retry(int inStage)
{
    SendStage(inStage, "Retry");
}
void AnalyticsManager::Level_N_Clear(int inStage)
{
    SendStage(inStage, "Clear");
}
void AnalyticsManager::Level_N_Fail(int inStage)
{
    SendStage(inStage, "Fail");
}

void AnalyticsManager::ItemShop(Path inPath)
{
    SendShop("ItemShop", inPath);
}
void AnalyticsManager::GoodsShop(Path inPath)
{
    SendShop("GoodsShop", inPath);
}
void AnalyticsManager::HeartShop(Path inPath)
{
    SendShop("HeartShop", inPath);
}
