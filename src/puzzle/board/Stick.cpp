/*
 * Places the walls between cells and the posts at their ends. `StickController::Init` takes a
 * stick from the pool for each wall of the stage, and the stick sets its own place, angle and
 * sprite. One list of corners passes through the sticks of a run, so that walls meeting at a
 * corner draw one post there and not several. The order of the walls thus decides which of them
 * draws it.
 */
#include "puzzle/board/Stick.h"
#include "base/Lists.h"
#include "base/Log.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"

COMPONENT(Stick);

static const ObstacleData& Obstacles()
{
    return *StageDataManager::It().StageData.ObstacleData;
}

// Only a spawner outside the board has a side. Beside one on a cell the wall stands as between any two cells.
static void ReportSpawnerWithoutSide(int lhs, int rhs)
{
    const StageData& level = StageDataManager::It().StageData;
    // Picks the side that is a spawner. If neither is one, this gives `rhs`, and the check below
    // then reports nothing.
    const int index = lhs >= IndexUtil::PLANT_INDEX_DELTA || level.HasBlockPlantData(lhs) ? lhs : rhs;
    if (index < IndexUtil::PLANT_INDEX_DELTA && level.HasBlockPlantData(index))
        Log::Error(Text::Format("Stick::RotateStickHeadingOutside() - side is not defined at {0}", index));
}

void Stick::Fields(FieldList& f)
{
    f("first_post", _firstColumnRenderer)("second_post", _secondColumnRenderer);
}

void Stick::Init(const NormalStickData& inData, std::vector<int>& ioColumnPos)
{
    _data = inData;
    ReportSpawnerWithoutSide(inData.LhsIndex, inData.RhsIndex);
    // Spawners to the right and left of the board have an even side.
    const int side = std::max(inData.LhsIndex, inData.RhsIndex) / IndexUtil::PLANT_INDEX_DELTA;
    // On the board, neighbours in a row differ by 1 and get an upright wall: 4 and 5 do, while 4
    // and 13 on a board of 9 columns get one turned by 90 degrees.
    const bool isUpright = side ? side % 2 == 0 : std::abs(inData.LhsIndex - inData.RhsIndex) == 1;
    transform().SetLocalPosition(Coordinate::GetPositionBetween(inData.LhsIndex, inData.RhsIndex));
    transform().SetLocalAngle(isUpright ? 0 : 90);
    GetComponent<SpriteRenderer>()->SetSprite(
        InGameResourceManager::It().GetSprite(Text::Format("obstacle_{0}_stick_0", inData.Type)));
    DrawColumn(*_firstColumnRenderer, -1, isUpright, ioColumnPos);
    DrawColumn(*_secondColumnRenderer, 1, isUpright, ioColumnPos);
}

void Stick::DrawColumn(SpriteRenderer& outPost, int inEnd, bool isUpright,
                       std::vector<int>& ioColumnPos) const
{
    // The way to the next wall in line: a whole row up or down for an upright wall, one column for
    // a lying one.
    const int lhs = _data.LhsIndex, rhs = _data.RhsIndex,
              step = inEnd * (isUpright ? BoardSize::COL_COUNT : 1);
    // A lying wall must not go on across the board's edge: with 9 columns, cell 8 plus 1 is cell
    // 9, which is in the next row.
    const bool goesOn = (isUpright || IndexUtil::IsSameRow(lhs, lhs + step)) &&
                        Obstacles().HasStickDataAt(lhs + step, rhs + step);
    // A corner goes by the sum of the four cells around it.
    const int corner = 2 * (lhs + rhs + step);
    // Set both ways on each call, because a stick from the pool may still have its posts as the
    // last wall left them.
    outPost.SetEnabled(EObstacleTypeUtil::IsStickRequiredColumn(_data.Type) && !goesOn &&
                       !Lists::Has(ioColumnPos, corner));
    if (!outPost.IsEnabled())
        return;
    // Entered only when a post is really drawn, so a wall that goes on here doesn't keep another
    // from drawing one.
    ioColumnPos.push_back(corner);
    outPost.SetSprite(
        InGameResourceManager::It().GetSprite(Text::Format("obstacle_{0}_column_0", _data.Type)));
}

void StickController::Init(SceneObject& inLayer)
{
    _layer = inLayer;
    _standing.StickDatas = Obstacles().StickDatas;
    std::vector<int> columnPos;
    for (const NormalStickData& stick : _standing.StickDatas)
        InGameObjectPoolManager::It().Sticks.Get(inLayer)->Init(stick, columnPos);
}

void StickController::Clear(bool isRestart)
{
    // Before the first `Init` there is no layer, and so nothing to give back.
    if (_layer)
        InGameObjectPoolManager::It().Sticks.Clear(*_layer, isRestart);
    _standing.Clear();
}
