#pragma once

/// Tells the attribution service how far players come, and when they look at a shop.
namespace AnalyticsManager {
void Level_N_Start(int inStage);
void Level_N_Retry(int inStage);
void Level_N_Clear(int inStage);
void Level_N_Fail(int inStage);

/// Where a shop was opened from.
enum class EPath { UI, No_CASH, FAIL, HEART_SHOP, MISSION, START };
void ItemShop(EPath inPath);
void GoodsShop(EPath inPath);
void HeartShop(EPath inPath);
} // namespace AnalyticsManager
