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

void SendShop(const char* inShop, AnalyticsManager::EPath inFrom)
{
    constexpr const char* PATHS[] = {"UI", "No_CASH", "FAIL", "HEART_SHOP", "MISSION", "START"};
    const std::string level = ServerModel::Instance().user_attr->level;
    Send(inShop, Json().Set("path", PATHS[int(inFrom)]).Set("level", level).ToText());
}
} // namespace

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

void AnalyticsManager::ItemShop(EPath inPath)
{
    SendShop("ItemShop", inPath);
}
void AnalyticsManager::GoodsShop(EPath inPath)
{
    SendShop("GoodsShop", inPath);
}
void AnalyticsManager::HeartShop(EPath inPath)
{
    SendShop("HeartShop", inPath);
}
