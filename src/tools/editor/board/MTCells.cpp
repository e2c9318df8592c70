/*
 * Draws the single cells of the editor's layers: ground, blocks, walls and obstacles, gravity,
 * signs with their warps, and the flash of a selection. Most views swap the sprite of one
 * renderer, with -1 or a type of their own for nothing to show. Ground is the exception: special
 * types borrow a tile from a pool, and waterways and gullies put a further pooled tile on that
 * one. SetBoardTile must therefore come before the methods that show a shape, and Clear before the
 * cell is destroyed.
 */
#include "tools/editor/board/MTCells.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/BoardTile.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/water/GullyTile.h"
#include "puzzle/objects/water/WaterWayTile.h"
#include "puzzle/presentation/animation/BlockPainter.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "tools/editor/Editor.h"
#include "ui/MRVBitmapFont.h"

COMPONENT(MTBoardCell);
COMPONENT(MTBlockCell);
COMPONENT(MTStick);
COMPONENT(MTObstacleCell);
COMPONENT(MTGravityCell);
COMPONENT(MTWarp);
COMPONENT(MTWarpHandler);
COMPONENT(MTTriggerCell);
COMPONENT(MTEdgeTileCell);
COMPONENT(MTSelectedCell);

using namespace EBoardTileTypeUtil;
using EDirectionUtil::IsMainDirection;

static InGameObjectPoolManager& Pools()
{
    return InGameObjectPoolManager::It();
}

void MTCell::Fields(FieldList& f)
{
    f("picture", _renderer);
}

void MTCell::SetAlpha(float inAlpha)
{
    _renderer->SetAlpha(inAlpha);
}

void MTCell::Show(std::string_view inForm, int inType)
{
    // Type -1 hides the picture and skips the sprite lookup. Otherwise the number goes into the
    // form: "trigger_{0}" with 3 asks for "trigger_3".
    _renderer->SetEnabled(inType != -1);
    if (inType != -1)
        _renderer->SetSprite(InGameResourceManager::It().GetSprite(Text::Format(inForm, inType)));
}

// ---- Ground

void MTBoardCell::Fields(FieldList& f)
{
    MTCell::Fields(f);
    f("floating", _floatingObjectRenderer)("floor", _floor);
}

void MTBoardCell::Init()
{
    // The tile is borrowed at the first need and then reused by later draws until Clear gives it
    // up.
    if (!_boardTile)
        _boardTile = Pools().Tiles.Get(sceneObject());
}

void MTBoardCell::SetBoardTile(int inIndex, int inType)
{
    // NORMAL is shown by the cell's own picture and NOT_EXIST by nothing, not even the floor, so
    // neither keeps a pooled tile. All other types are drawn by that tile, above the floor.
    inType == NOT_EXIST || inType == NORMAL ? Clear() : Draw(inType);
    _renderer->SetEnabled(inType == NORMAL);
    _floor->SetActive(inType != NOT_EXIST);
    // A negative entry in the record counts as 0, which means no floating object.
    SetFloatingObject(std::max(Editor::Level().GetFloatingObjectDataAt(inIndex), 0));
}

void MTBoardCell::Draw(int inType)
{
    Init();
    // The tile may be a reused one, still turned or covered by an earlier shape.
    ClearShape();
    _boardTile->Type = inType;
    _boardTile->Draw();
}

void MTBoardCell::SetFloatingObject(int inType)
{
    _floatingObjectRenderer->SetSprite(
        inType == 0 ? nullptr
                    : InGameResourceManager::It().GetSprite(Text::Format("floatingObject_{0}", inType)));
}

void MTBoardCell::Rotate(float inAngle)
{
    if (_boardTile)
        _boardTile->transform().SetLocalAngle(inAngle);
}

int MTBoardCell::Type() const
{
    return _boardTile ? _boardTile->Type : -1;
}

bool MTBoardCell::isSameType(int inType) const
{
    // Waterway types all count as the same, and so do gully types; others must be equal. Without a
    // pooled tile, as on NORMAL ground, nothing matches.
    return _boardTile && (IsWaterway(Type()) ? IsWaterway(inType)
                          : IsGully(Type())  ? IsGully(inType)
                                             : Type() == inType);
}

// Water runs in it, whatever the weather: its current shows the way.
void MTBoardCell::ShowWaterway(int inIndex, const WayShapeResult& inShape)
{
    ClearShape();
    Pools().WaterWayTiles.Get(_boardTile->sceneObject())->Init(inIndex, inShape, true);
    // The way tile now gives the picture, so the ground tile beneath it drops its own sprite.
    _boardTile->Renderer()->SetSprite(nullptr);
}

void MTBoardCell::ShowGully(int inIndex, const StaticWayShapeResult& inShape, bool hasWater)
{
    ClearShape();
    Pools().GullyTiles.Get(_boardTile->sceneObject())->Init(inIndex, inShape, hasWater);
    _boardTile->Renderer()->SetSprite(nullptr);
}

void MTBoardCell::ShowSea(const WayShapeResult& inShape)
{
    // Sea needs no further tile: its pieces are sprites of the ground tile, numbered from
    // SEAL_SEA_START, so shape 2 uses SEAL_SEA_START + 2. The tile's Type stays as it was.
    BoardTilePainter::SetSprite(*_boardTile->Renderer(), SEAL_SEA_START + inShape.type);
    Rotate(inShape.rotation);
}

void MTBoardCell::ClearShape()
{
    Pools().WaterWayTiles.TakeBack(sceneObject());
    Pools().GullyTiles.TakeBack(sceneObject());
    Rotate(0);
}

void MTBoardCell::Clear()
{
    if (!_boardTile)
        return;
    // The shape goes first, while the tile is still held, so that the tile is given up without its
    // rotation. A second Clear finds no tile and does nothing.
    ClearShape();
    std::exchange(_boardTile, nullptr)->Remove();
}

// ---- Blocks

void MTBlockCell::Fields(FieldList& f)
{
    MTCell::Fields(f);
    f("random", _randomImage)("spawner", _spawnerImage);
}

void MTBlockCell::Draw(int inType)
{
    constexpr Color CHANCE{0.4f, 0.4f, 1};
    _type = inType;
    // The type is stored even when nothing is shown. SetBlockColor below turns the renderer on
    // again after such a cell.
    if (inType == EBlockType::NOT_DEFINED)
        return _renderer->SetEnabled(false);
    inType == EBlockType::RANDOM ? _renderer->SetSprite(_randomImage) : BlockPainter::Draw(_renderer, inType);
    SetBlockColor(inType == EBlockType::RANDOM ? CHANCE : Editor::WHITE);
}

void MTBlockCell::DrawBlockPlantCell()
{
    // Blocks and spawners share one renderer, so each drawing sets its own colour over the last
    // one.
    SetBlockColor(Editor::RED);
    _renderer->SetSprite(_spawnerImage);
}

void MTBlockCell::SetBlockColor(Color inColor)
{
    _renderer->SetColor(inColor);
    _renderer->SetEnabled(true);
}

// ---- Obstacles

void MTStick::Fields(FieldList& f)
{
    f("sticks", _sticks);
}

void MTStick::SetStickAt(int inSide)
{
    // Flips the wall's present state. Halving the direction gives the place in the list, so
    // direction 4 uses the third sprite; directions that are not main ones are ignored.
    if (IsMainDirection(inSide))
        SetStickVisibleAt(inSide, !_sticks[inSide / 2]->IsEnabled());
}

void MTStick::SetStickVisibleAt(int inSide, bool isVisible)
{
    if (IsMainDirection(inSide))
        _sticks[inSide / 2]->SetEnabled(isVisible);
}

void MTObstacleCell::Fields(FieldList& f)
{
    MTCell::Fields(f);
    f("stick", _stick);
}

void MTObstacleCell::Draw(int inType)
{
    // Type 0 leaves the renderer on but without a sprite.
    if (inType != 0)
        return Show("obstacle_{0}", inType);
    _renderer->SetSprite(nullptr);
    _renderer->SetEnabled(true);
}

void MTObstacleCell::SetStickBetween(int inIndex, int inOtherIndex, bool isVisible)
{
    // The side is found by trying all four neighbours. If the two positions do not adjoin, nothing
    // changes.
    for (const int side : {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT})
        if (IndexUtil::GetIndexByDirectionIncludingPlant(inIndex, side) == inOtherIndex)
            SetStickVisibleAt(side, isVisible);
}

// ---- Gravity

void MTGravityCell::Fields(FieldList& f)
{
    MTCell::Fields(f);
    f("images", _images);
}

void MTGravityCell::SetGravity(int /*inIndex*/, int inType)
{
    constexpr int END = EDirection::END_POINT_DELTA;
    // The first four images are for plain directions, the next four for end points: type 4 takes
    // image 2, and END + 4 takes image 6. A place beyond the list shows no picture.
    const size_t image = inType < END ? inType / 2 : (inType - END) / 2 + 4;
    _renderer->SetSprite(image < _images.size() ? _images[image] : nullptr);
}

// ---- Triggers and warps

void MTWarp::Fields(FieldList& f)
{
    MTCell::Fields(f);
    f("id", _text);
}

void MTWarp::Draw(int inType, int inId)
{
    sceneObject().SetActive(true);
    Show("trigger_{0}", _type = inType);
    UpdateId(inId);
}

void MTWarp::Remove()
{
    // Resetting both keeps a removed warp from being found by its former id or type.
    _id = _type = -1;
    sceneObject().SetActive(false);
}

void MTWarp::UpdateId(int inId)
{
    _id = inId;
    // DIRTY_ID is stored like any id but leaves the label blank.
    _text->SetText(inId == DIRTY_ID ? "" : std::to_string(inId));
}

void MTWarpHandler::Fields(FieldList& f)
{
    f("warps", _warps);
}

void MTWarpHandler::Draw(int inType, int inDirection, int inId)
{
    if (IsMainDirection(inDirection))
        _warps[inDirection / 2]->Draw(inType, inId);
}

void MTWarpHandler::RemoveAt(int inDirection)
{
    if (IsMainDirection(inDirection))
        _warps[inDirection / 2]->Remove();
}

void MTWarpHandler::RemoveById(int inId)
{
    // Stops at the first match, so one call takes down at most one side.
    for (const auto& warp : _warps)
        if (warp->Id() == inId)
            return warp->Remove();
}

Ref<MTWarp> MTWarpHandler::GetWarpById(int inId, int inType) const
{
    for (const auto& warp : _warps)
        if (warp->Id() == inId && warp->Type() == inType)
            return warp;
    return nullptr;
}

void MTTriggerCell::Fields(FieldList& f)
{
    MTCell::Fields(f);
    f("warp", _warp);
}

void MTTriggerCell::UpdateWarpId(int inOldId, int inNewId, int inType)
{
    // A cell that has no warp with this id and type is left alone.
    if (const auto warp = _warp->GetWarpById(inOldId, inType))
        warp->UpdateId(inNewId);
}

// ---- The flash

void MTSelectedCell::Display()
{
    // A new flash may start before the last one, a second long, has ended. Without this, two
    // sequences would pull at the same alpha.
    Tween::KillAll(*_renderer);
    Tween::Sequence({Tween::Fade(*_renderer, 1, 0.5f), Tween::Fade(*_renderer, 0, 0.5f)});
}
