#pragma once
#include "base/Kept.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/items/cleaner/RobotCleaner.h"

/// Puts back, at its end, all that the panels for makers can turn: it outlasts stages and scenes.
inline auto KeepKnobs()
{
    using namespace GameConfig;
    const auto knobs = std::tie(
        BLOCK_SLIDING_DELAY_AFTER_FX, BLOCK_SLIDING_DELAY_AFTER_NORMAL_MATCH, BLOCK_SLIDING_INITIAL_SPEED,
        BLOCK_SLIDING_ACCELERATION, BLOCK_SLIDING_MAX_DISTANCE_PER_FRAME, BLOCK_COMPOSITION_TIME,
        BLOCK_COMPOSITION_LOCK_TIME, BLOCK_CUTSION_TIME, BLOCK_CUTSION_HEIGHT, BLOCK_CUTSION_SCALE,
        BLOCK_SKIP_SLIDE_TIME, BLOCK_SLIDING_TIME_BASE_ENABLE, BLOCK_COMPOSITION_LOCK_ENABLE,
        BLOCK_VERTICAL_DOWN_ALIGN_ENABLE, RobotCleaner::RED_CLEANER_REMOVAL_RANGE);
    return std::apply(
        [](auto&... ioKnobs) { return std::tuple<Kept<std::decay_t<decltype(ioKnobs)>>...>(ioKnobs...); },
        knobs);
}
