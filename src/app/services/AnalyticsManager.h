#pragma once

/// Tells the attribution service how far players come, and when they look at a shop. Not built yet: it hears
/// nothing.
namespace AnalyticsManager {
inline void Level_N_Start(int /*inStage*/) {}
inline void Level_N_Retry(int /*inStage*/) {}
inline void Level_N_Clear(int /*inStage*/) {}
inline void Level_N_Fail(int /*inStage*/) {}

/// Where a shop was opened from.
enum class EPath { UI, No_CASH, FAIL, HEART_SHOP, MISSION, START };
inline void ItemShop(EPath /*inPath*/) {}
inline void GoodsShop(EPath /*inPath*/) {}
inline void HeartShop(EPath /*inPath*/) {}
} // namespace AnalyticsManager
