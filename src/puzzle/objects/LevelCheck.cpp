#include "puzzle/objects/LevelCheck.h"
#include "base/Lists.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Text.h"
#include "puzzle/cells/BlockGoal.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/cells/KindSet.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/level/FacilityData.h"
#include "puzzle/level/HiddenObjData.h"
#include "puzzle/level/MissionObjectData.h"
#include "puzzle/level/StageData.h"
#include "puzzle/level/StageFileExporter.h"
#include "puzzle/level/WaterwayData.h"
#include "puzzle/objects/WarpController.h"
#include "puzzle/objects/goals/HiddenObjectInitiator.h"
#include "puzzle/objects/water/FloatingObjectManager.h"
#include "puzzle/objects/water/WayShapePainter.h"
#include "puzzle/rules/EditorMessages.h"

namespace {
using namespace EBoardTileTypeUtil;

constexpr int OTTER = MissionData::TYPE_HIDDEN_OBJ_DELTA + EHiddenObjectType::VESKO;

void Say(const std::string& inFault)
{
    const std::string line = "Bad level: " + inFault;
    Log::Error(line);
    Publish(MessageEditorLog{line, true});
}

/// Says so when it doesn't hold.
bool Holds(bool isSound, const char* inThing, int inIndex, const char* inFault)
{
    if (!isSound)
        Say(Text::Format("the {0} at cell {1} {2}", inThing, inIndex, inFault));
    return isSound;
}

bool HasGround(const StageData& inLevel, int inIndex)
{
    return inLevel.GetBoardDataAt(inIndex) != NOT_EXIST;
}

// Blocks of what is no colour would be invisible. The usual five come when too few are left: with a single
// one all would match for ever.
void MendColours(StageData& ioLevel)
{
    const std::vector<int> types = ioLevel.GetPossibleBlockTypes();
    ioLevel.ClearPossibleBlockType();
    for (const int type : types)
        EBlockTypeUtil::IsNormalBlock(type) ? ioLevel.AddPossibleBlockType(type)
                                            : Say(Text::Format("{0} is no colour", type));
    const size_t count = ioLevel.GetPossibleBlockTypes().size();
    if (count > 1)
        return;
    Say(count == 0 ? "it has no colours" : "it has only one colour");
    for (int colour = EBlockType::NORMAL_BLOCK_START; colour <= 5; ++colour)
        ioLevel.AddPossibleBlockType(colour);
}

// Colours and special blocks may lie under a hole: no goal counts on them.
void MendGoalBlocks(StageData& ioLevel)
{
    using namespace EBlockTypeUtil;
    constexpr std::pair<const char*, KindSet> THINGS[] = {
        {"crate", {WOODS}}, {"bush", {BUSHES}},     {"bear", {BEARS}},
        {"seal", {SEAL}},   {"popcorn", {POPCORN}}, {"popcorn machine", {POPCORN_MACHINE}}};
    for (int index = 0; index < CELL_COUNT; ++index)
        for (const auto& [name, kinds] : THINGS)
            if (kinds(ioLevel.GetBlockDataAt(index)) &&
                !Holds(HasGround(ioLevel, index), name, index, "has no ground"))
                ioLevel.BlockDatas[index] = RANDOM;
}

// Blocks that fall straight on in a circle never come to rest. One pass is enough: a circle that is broken at
// one cell can only close again further down, where the pass comes later.
void MendStreams(StageData& ioLevel)
{
    const auto comesBack = [&](int inIndex) {
        int at = inIndex;
        for (int steps = 0; steps < CELL_COUNT; ++steps) {
            const int next = IndexUtil::GetIndexByDirection(at, ioLevel.GetGravityDataAt(at));
            if (!HasGround(ioLevel, next) || ioLevel.ObstacleData->HasStickDataAt(at, next))
                return false;
            if ((at = next) == inIndex)
                return true;
        }
        return false;
    };
    for (int index = 0; index < CELL_COUNT; ++index)
        if (ioLevel.GetGravityDataAt(index) != EDirection::BOTTOM && HasGround(ioLevel, index) &&
            !Holds(!comesBack(index), "stream", index, "runs in a circle"))
            ioLevel.SetGravityDataAt(index, EDirection::BOTTOM);
}

// A spawner on ground would make blocks that nobody can reach, and one of a single colour matches without
// end.
void MendSpawners(StageData& ioLevel)
{
    const auto isOneColour = [](const std::vector<int>& inTypes) {
        return !inTypes.empty() && EBlockTypeUtil::IsNormalBlock(inTypes[0]) &&
               std::ranges::count(inTypes, inTypes[0]) == std::ssize(inTypes);
    };
    for (const auto& [index, spawners] : OrderedMap(*ioLevel.BlockPlantData)) {
        if (!Holds(!HasGround(ioLevel, index), "spawner", index, "stands on ground")) {
            ioLevel.RemoveBlockPlantDataAt(index);
            continue;
        }
        for (BlockPlantData& spawner : ioLevel.BlockPlantData.Edit()[index])
            if (!Holds(!isOneColour(spawner.List), "spawner", index, "makes only one colour"))
                spawner.Clear();
    }
}

void MendWarps(StageData& ioLevel)
{
    const auto beyond = [](int inIndex, int inSide) {
        return inSide >= EDirection4::TOP && inSide <= EDirection4::LEFT
                   ? IndexUtil::GetIndexByDirectionIncludingPlant(
                         inIndex, EDirection4Util::ConvertEDirection4ToEDirection(inSide))
                   : -1;
    };
    FacilityData sound;
    for (const DroneData& drone : ioLevel.FacilityData->DroneDatas())
        sound.SetDroneBlockData(drone);
    // A block that comes back to a warp by falling straight on would fall for ever.
    const auto isLoop = [&](const WarpData& inWarp) {
        const auto& others = sound.WarpDatas();
        for (WarpData last = inWarp;;) {
            int end = WarpController::GetExitIndex({last.DstIndex, last.DstDirection});
            while (HasGround(ioLevel, beyond(end, last.DstDirection)))
                end = beyond(end, last.DstDirection);
            const auto next = std::ranges::find(others, end, &WarpData::SrcIndex);
            if (end == inWarp.SrcIndex || next == others.end())
                return end == inWarp.SrcIndex;
            last = *next;
        }
    };
    for (const WarpData& warp : ioLevel.FacilityData->WarpDatas()) {
        const int gap = beyond(warp.SrcIndex, warp.SrcDirection);
        const int exit = WarpController::GetExitIndex({warp.DstIndex, warp.DstDirection});
        const int back = EDirection4Util::GetOppositeDirection(warp.DstDirection);
        if (Holds(HasGround(ioLevel, warp.SrcIndex) && gap >= 0 && !HasGround(ioLevel, gap), "warp",
                  warp.SrcIndex, "doesn't stand between ground and a gap") &&
            Holds(HasGround(ioLevel, exit), "warp", warp.SrcIndex, "leads into a hole") &&
            Holds(!HasGround(ioLevel, warp.DstIndex) && beyond(exit, back) == warp.DstIndex, "warp",
                  warp.SrcIndex, "doesn't come out of a gap") &&
            Holds(!isLoop(warp), "warp", warp.SrcIndex, "leads back to itself"))
            sound.AddWarpData(warp);
    }
    if (ioLevel.FacilityData)
        ioLevel.FacilityData.Edit() = sound;
}

/// Whether the cells are of that kind of channel, and no other one has taken them.
bool TakeChannel(const StageData& inLevel, const std::vector<int>& inCells, int inBase, CellSet& ioTaken)
{
    CellSet taken = ioTaken;
    for (int index : inCells) {
        if (!Holds(WayShapePainter::GetBaseType(inLevel.GetBoardDataAt(index)) == inBase && !taken[index],
                   "channel", index, "has no bed of its own"))
            return false;
        taken[index] = true;
    }
    ioTaken = taken;
    return true;
}

bool IsWay(const WaterwayData& inWay)
{
    const std::vector<int>& cells = inWay.Way;
    const int first = cells.empty() ? -1 : cells.front();
    return Holds(cells.size() >= 2, "waterway", first, "has fewer than two cells") &&
           Holds(std::ranges::adjacent_find(cells, std::not_fn(IndexUtil::IsCrossAdjacentIndex)) ==
                         cells.end() &&
                     (!inWay.IsCircularWay || IndexUtil::IsCrossAdjacentIndex(cells.back(), first)),
                 "waterway", first, "has a gap");
}

// What is left of a channel becomes plain ground.
void MendChannels(StageData& ioLevel)
{
    CellSet taken;
    if (ioLevel.WaterwayDataList)
        std::erase_if(ioLevel.WaterwayDataList.Edit(), [&](const WaterwayData& way) {
            return !IsWay(way) || !TakeChannel(ioLevel, way.Way, WATER_WAY_START, taken);
        });
    if (ioLevel.GullyDataList)
        std::erase_if(ioLevel.GullyDataList.Edit(), [&](const GullyData& gully) {
            return !TakeChannel(ioLevel, gully.Indice, GULLY_START, taken);
        });
    for (int index = 0; index < CELL_COUNT; ++index)
        if (WayShapePainter::GetBaseType(ioLevel.GetBoardDataAt(index)) > 0 &&
            !Holds(taken[index], "bed", index, "belongs to no channel"))
            ioLevel.BoardDatas[index] = NORMAL;

    for (const auto& [index, type] : OrderedMap(*ioLevel.FloatingData))
        if (type >= EFloatingObjectType::WATER_LEAF &&
            !(Holds(IsCell(index) && taken[index], "pad", index, "lies on no channel") &&
              Holds(EFloatingObjectTypeUtil::HasAnimator(type) || EFloatingObjectTypeUtil::IsEmptyType(type),
                    "pad", index, "is of no known kind")))
            ioLevel.FloatingData.Edit().Remove(index);
}

// A colour comes in the place of a drone that couldn't fly.
void MendDrones(StageData& ioLevel)
{
    using namespace EBlockTypeUtil;
    constexpr KindSet LOADS = {NORMALS,
                               {SPECIAL_MATCH_4_V, SPECIAL_MATCH_LT},
                               {SPECIAL_RAINBOW, SPECIAL_CLEANER},
                               SPECIAL_CRABOO,
                               SPECIAL_SKUNK,
                               WOODS,
                               BUSHES,
                               BEARS,
                               SEAL,
                               POPCORN,
                               POPCORN_MACHINE};
    for (int index = 0; index < CELL_COUNT; ++index) {
        const DroneData* drone = ioLevel.FacilityData->GetDroneBlockDataAt(index);
        if (IsDroneBlock(ioLevel.GetBlockDataAt(index)) &&
            !(Holds(drone && IsNormalBlock(drone->BlockType), "drone", index, "has no colour") &&
              Holds(HasGround(ioLevel, drone->DropIndex), "drone", index, "flies to a hole") &&
              Holds(LOADS(drone->DropBlockType), "drone", index, "carries no block")))
            ioLevel.BlockDatas[index] = RANDOM;
    }
}

void MendBunnies(StageData& ioLevel)
{
    if (!ioLevel.MissionObjectData->BushBunnyData)
        return;
    BushBunnyData& bunnies = ioLevel.MissionObjectData.Edit().BushBunnyData.Edit();
    std::erase_if(bunnies.BunnyIndice, [&](int index) {
        return !Holds(EBlockTypeUtil::IsBushBlock(ioLevel.GetBlockDataAt(index)), "bunny", index,
                      "has no bush");
    });
}

// The last ice that breaks over one sets it free.
void MendCreatures(StageData& ioLevel)
{
    const auto hasIce = [&](int inIndex) { return IsHiddenObjectLocatable(ioLevel.GetBoardDataAt(inIndex)); };
    for (const auto& [type, places] : OrderedMap(ioLevel.HiddenObjData.GetPredefinedObjects()))
        for (const HiddenObjInfo& place : places)
            if (!Holds(IsCell(place.Index) && place.Width >= 1 &&
                           place.Width <= COLUMN_COUNT - place.Index % COLUMN_COUNT && place.Height >= 1 &&
                           place.Height <= ROW_COUNT - place.Index / COLUMN_COUNT,
                       "creature", place.Index, "doesn't fit on the board") ||
                !Holds(std::ranges::any_of(place.GetOccupiedIndice(), hasIce), "creature", place.Index,
                       "lies under no ice"))
                ioLevel.HiddenObjData.RemovePredefinedObj(place);
}

/// The level can begin with a block there: on ground, or on a pad that swims.
bool HoldsBlock(const StageData& inLevel, int inIndex)
{
    const int ground = inLevel.GetBoardDataAt(inIndex);
    return ground != NOT_EXIST && (WayShapePainter::GetBaseType(ground) <= 0 ||
                                   (inLevel.GetFloatingObjectDataAt(inIndex) &&
                                    !FloatingObjectManager::StartsDry(inLevel, inIndex)));
}

/// The most of a goal that the level can give.
int SupplyOf(const StageData& inLevel, int inGoal)
{
    using namespace EBlockTypeUtil;
    constexpr int ENDLESS = 1'000'000;
    const auto blocks = [&](auto inKinds) {
        int count = int(std::ranges::count_if(inLevel.BlockDatas, inKinds));
        for (const DroneData& drone : inLevel.FacilityData->DroneDatas())
            count += IsDroneBlock(inLevel.GetBlockDataAt(drone.Index)) && inKinds(drone.DropBlockType);
        for (const auto& [index, spawners] : *inLevel.BlockPlantData)
            for (const BlockPlantData& spawner : spawners)
                if (std::ranges::any_of(spawner.List, inKinds))
                    return ENDLESS;
        return count;
    };
    const int ice = int(std::ranges::count_if(inLevel.BoardDatas, IsIceTile));
    const bool comesAgain = inLevel.MissionData->GetMaxBlockCount(inGoal) > 0;
    switch (inGoal) {
    case BUSH_LV_1:
        return blocks(IsBushBlock);
    case POPCORN:
        return comesAgain || blocks(KindSet{POPCORN_MACHINE}) > 0 ? ENDLESS : blocks(KindSet{POPCORN});
    case TRIGGER_BRUMBLE:
        return comesAgain && blocks(IsTriggerBlock) > 0 ? ENDLESS : blocks(IsTriggerBlock);
    case BUSH_BUNNY: {
        const BushBunnyData& bunnies = *inLevel.MissionObjectData->BushBunnyData;
        return bunnies.IsRandomSetting ? std::min(bunnies.BunnyCount, blocks(IsBushBlock))
                                       : bunnies.GetTotalBunnyCount();
    }
    case MissionData::TYPE_BOARD_TILE_DELTA + ICE_LV_1:
        return ice;
    case OTTER:
        return int(inLevel.HiddenObjData.GetPredefinedObjects(EHiddenObjectType::VESKO).size()) +
               std::clamp(inLevel.HiddenObjData.GetCount(EHiddenObjectType::VESKO), 0, ice);
    default:
        return IsSpecialBlock(inGoal) || Lists::Has(inLevel.GetPossibleBlockTypes(), inGoal) ? ENDLESS
               : EBlockTypeUtil::IsMissionType(inGoal)
                   ? blocks([=](int inType) { return GoalOfHit(inType) == inGoal; })
                   : 0;
    }
}

/// Without moves nobody could play, and nothing would end it. In another mode there is no end to the moves.
bool HasAnEnd(const StageData& inLevel)
{
    const auto [isSound, fault] =
        inLevel.StageMode == EStageMode::TURN   ? std::pair(inLevel.TurnCount > 0, "it has no moves")
        : inLevel.StageMode == EStageMode::TIME ? std::pair(inLevel.TimeSec > 0, "it has no time")
                                                : std::pair(false, "its mode is neither 0 nor 1");
    if (!isSound)
        Say(fault);
    return isSound;
}

/// Seals need a sea that comes nearer, and bears a sign to walk to.
bool HasWayOutFor(const StageData& inLevel, int inGoal)
{
    switch (inGoal) {
    case EBlockType::SEAL:
        return Lists::Has(inLevel.BoardDatas, int(SEAL_SEA_START)) &&
               Lists::Has(inLevel.BoardDatas, int(SEAL_SHORELINE));
    case EBlockType::TRIGGER_BRUMBLE:
        return !inLevel.TriggerData->TriggerTypes->empty();
    default:
        return true;
    }
}

// What was taken out isn't asked for any more, unless enough is left.
void MendGoals(StageData& ioLevel, const StageData& inBefore)
{
    for (const auto& [goal, count] : inBefore.MissionData->GetItems()) {
        const int left = SupplyOf(ioLevel, goal), lost = SupplyOf(inBefore, goal) - left;
        if (lost > 0 && count > left)
            ioLevel.MissionData.Edit().SetCollectItem(goal, std::max(left, count - lost));
    }
}
} // namespace

bool LevelCheck::Mend(StageData& ioLevel)
{
    const StageData before = ioLevel;
    for (const auto mend : {MendColours, MendGoalBlocks, MendStreams, MendSpawners, MendWarps, MendChannels,
                            MendDrones, MendBunnies, MendCreatures})
        mend(ioLevel);
    MendGoals(ioLevel, before);
    return StageFileExporter::ToText(ioLevel, false) == StageFileExporter::ToText(before, false);
}

bool LevelCheck::CanBeWon(const StageData& inLevel)
{
    // The same seed still plays to the same end.
    const Random::LookAhead lookAhead;
    StageData set = inLevel;
    for (int index = 0; index < CELL_COUNT; ++index)
        if (!HoldsBlock(inLevel, index))
            set.BlockDatas[index] = EBlockType::RANDOM;
    bool canBe = !inLevel.MissionData->GetItems().empty();
    if (!canBe)
        Say("it has no goal");
    canBe &= HasAnEnd(inLevel);
    const auto getSupply = [&](int inGoal) {
        // Only the stage's own search tells how many of them find room on the ice.
        if (inGoal == OTTER)
            return int(HiddenObjectInitiator::InitHiddenObjects(inLevel).size());
        return HasWayOutFor(inLevel, inGoal) ? SupplyOf(set, inGoal) : 0;
    };
    for (const auto& [goal, count] : inLevel.MissionData->GetItems())
        if (const int supply = getSupply(goal); count > supply) {
            Say(Text::Format("goal {0} asks for {1}, and there are {2}", goal, count, supply));
            canBe = false;
        }
    // A pretzel breaks only when the block under it is hit, and no block gets under it later.
    for (const auto& [index, type] : *inLevel.ObstacleData->LightObstacles)
        canBe &= Holds(HoldsBlock(inLevel, index), "pretzel", index, "has no block under it");
    // The bush would be gone from the start, and a bunny is only caught with one.
    const BushBunnyData& bunnies = *inLevel.MissionObjectData->BushBunnyData;
    for (int index = 0; index < CELL_COUNT; ++index)
        if (EBlockTypeUtil::IsBushBlock(inLevel.GetBlockDataAt(index)) &&
            (bunnies.IsRandomSetting || bunnies.HasBunnyAt(index)))
            canBe &= Holds(HoldsBlock(inLevel, index), "bunny's bush", index,
                           "has neither ground nor a pad that swims");
    // Blocks of a goal's colour fly to the goals, and not to a drone.
    for (const DroneData& drone : inLevel.FacilityData->DroneDatas())
        if (EBlockTypeUtil::IsDroneBlock(inLevel.GetBlockDataAt(drone.Index)))
            canBe &= Holds(drone.BlockCount > 0 && SupplyOf(set, drone.BlockType) >= drone.BlockCount &&
                               !inLevel.MissionData->IsMissionType(drone.BlockType),
                           "drone", drone.Index, "waits in vain, and never flies");
    // Blocks enter a warp only by falling straight on.
    for (const WarpData& warp : inLevel.FacilityData->WarpDatas())
        canBe &= Holds(EDirection4Util::ConvertEDirectionToEDirection4(
                           inLevel.GetGravityDataAt(warp.SrcIndex)) == warp.SrcDirection,
                       "warp", warp.SrcIndex, "stands at a side to which nothing falls");
    return canBe;
}
