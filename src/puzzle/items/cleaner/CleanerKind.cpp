#include "puzzle/items/cleaner/CleanerKind.h"
#include "puzzle/items/InGameItemManager.h"

namespace {
constexpr CleanerKind COMMON = {
    .number = 0,
    .block = "blocks_110",
    .dish = "bg_cleaner",
    .track = "blocks_scavenger_gauge1_1",
    .fill = "blocks_scavenger_gauge1_2",
    .head = "blocks_scavenger_cursor1",
    .beam = "blocks_scavenger_ceanertargeter1",
    .orbState = "FX1_ScavenserGaugeTrail_0_1",
    .chargeState = "FX1_ScavenserGaugeFX1_0",
    .trailState = "FX1_Scavenser_0_Trail1",
    .chargeSound = "RobotVacuum_Charge",
    .placeSound = "RobotVacuum_Place",
    .aimSound = "RobotVacuum_Loop",
};

constexpr CleanerKind RED = {
    .number = 1,
    .block = "blocks_110_red",
    .dish = "bg_red_cleaner",
    .track = "blocks_scavenger_gauge2_1",
    .fill = "blocks_scavenger_gauge2_2",
    .head = "blocks_scavenger_cursor2",
    .beam = "blocks_scavenger_ceanertargeter2",
    .orbState = "FX1_ScavenserGaugeTrail_0_2",
    .chargeState = "FX1_ScavenserGaugeFX1_1",
    .trailState = "FX1_Scavenser_1_Trail1",
    .chargeSound = "FuriousVacuum_Charge",
    .placeSound = "FuriousVacuum_Place",
    .aimSound = "FuriousVacuum_Loop",
};
} // namespace

const CleanerKind& CleanerKind::Current()
{
    return InGameItemManager::It().RedCleanerActive() ? RED : COMMON;
}
