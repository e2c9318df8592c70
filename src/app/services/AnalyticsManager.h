#pragma once
#include "base/Common.h"

/// Tells the attribution service how far players come, when they look at a shop and what they buy.
namespace AnalyticsManager {
void AppLaunch();
void Kakao_Login_Try();
void Kakao_Login_Complete();
void DailyBonus(int inDay);
void Purchase(const std::string& inMarket, const std::string& inPrice, const std::string& inPaymentId,
              const std::string& inCurrency, const std::string& inPayType);

void Level_N_Start(int inStage);
void Level_N_Retry(int inStage);
void Level_N_Clear(int inStage);
void Level_N_Fail(int inStage);

/// Where a shop was opened from.
enum class Path { UI, No_CASH, FAIL, HEART_SHOP, MISSION, START };
void ItemShop(Path inPath);
void GoodsShop(Path inPath);
void HeartShop(Path inPath);
} // namespace AnalyticsManager
