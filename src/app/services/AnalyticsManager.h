#pragma once

/// Tells the attribution service how far players come. Not built yet: it hears nothing.
namespace AnalyticsManager {
inline void Level_N_Start(int /*inStage*/) {}
inline void Level_N_Retry(int /*inStage*/) {}
inline void Level_N_Clear(int /*inStage*/) {}
inline void Level_N_Fail(int /*inStage*/) {}
} // namespace AnalyticsManager
