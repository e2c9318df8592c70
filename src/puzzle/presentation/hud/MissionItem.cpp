/*
 * Draws the goals of a stage, on the goal panel with running counts and in popups with a fixed
 * number. Both find their picture through ShowIcon, which turns a goal's key into a sprite name.
 * MissionItem needs Init before UpdateCount: until then the total is 0, the goal counts as
 * reached, and updates are ignored.
 */
#include "puzzle/presentation/hud/MissionItem.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/level/MissionData.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "puzzle/presentation/hud/Punch.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/StageSound.h"

COMPONENT(MissionItem);
COMPONENT(MissionBlockDetail);
COMPONENT(MissionItemDetail);

namespace {
/// The picture of a goal, by its key.
void ShowIcon(Image& outImage, int inKey)
{
    constexpr struct {
        const char* prefix;
        int delta;
    } KINDS[] = {{"blocks_", 0},
                 {"boardTiles_", MissionData::TYPE_BOARD_TILE_DELTA},
                 {"hiddenObjects_", MissionData::TYPE_HIDDEN_OBJ_DELTA}};
    // The mission type is the index, so the rows must stand in the order of its values, and a new
    // type needs a row. The delta is taken off the key to get the sprite's number: a block with
    // key 7 gives "blocks_7".
    const auto& kind = KINDS[int(EMissionDataTypeUtil::GetMissionType(inKey))];
    outImage.SetSprite(InGameResourceManager::It().GetSprite(kind.prefix + std::to_string(inKey - kind.delta),
                                                             InGameResourceManager::PREFIX_UI));
    // Comes after SetSprite, since the size is taken from the new picture.
    outImage.SetNativeSize();
}
} // namespace

void MissionItem::Fields(FieldList& f)
{
    f("_type", _type)("_imageClear", _imageClear)("_textContainer", _textContainer);
    f("_txtCurrentCount", _txtCurrentCount)("_txtTotalCount", _txtTotalCount);
}

void MissionItem::Init(int inType, int inCount)
{
    _missionType = inType;
    _totalCount = inCount;
    _currentCount = 0;
    ShowIcon(*_type, inType);
    _txtCurrentCount->SetText("0");
    _txtTotalCount->SetText("/" + std::to_string(inCount));
    _imageClear->sceneObject().SetActive(false);
    AdjustTextPosition();
}

void MissionItem::UpdateCount(int inCount)
{
    // A finished goal ignores further blocks, so the tick and its sound come only once.
    if (_currentCount >= _totalCount)
        return;
    if (EBlockTypeUtil::IsFlickeringMissionBlock(_missionType))
        Punch(_type->transform(), 0.3f);
    // Capped at the total: 8 of 10 plus 5 gives 10, not 13. The test for equality below relies on
    // it, and so does GetCount, which would otherwise fall below 0.
    _currentCount = std::min(_totalCount, _currentCount + inCount);
    _txtCurrentCount->SetText(std::to_string(_currentCount));
    Punch(_txtCurrentCount->transform(), 0.2f);
    if (_currentCount == _totalCount) {
        _imageClear->sceneObject().SetActive(true);
        StageSound::Play("Mission_Block_Complete");
    }
    // Needed after each change, as the count may have gained a digit.
    AdjustTextPosition();
}

void MissionItem::AdjustTextPosition()
{
    // By the digits of the shown count and of the required one.
    constexpr float SHIFTS[3][3] = {{-2.5f, -7.5f, -11.5f}, {0, -2, -7}, {1.5f, 1.5f, -2.5f}};
    // Gives 0, 1 or 2 for one, two, or three and more digits. With 9 of 25 the shift is
    // SHIFTS[0][1] = -7.5; the next block makes it 10 of 25 and SHIFTS[1][1] = -2.
    const auto digits = [](int inNumber) { return inNumber < 10 ? 0 : inNumber < 100 ? 1 : 2; };
    _textContainer->transform().SetLocalPosition({SHIFTS[digits(_currentCount)][digits(_totalCount)], 0});
}

Vec3 MissionItem::Position() const
{
    return _type->transform().Position();
}

void MissionBlockDetail::Fields(FieldList& f)
{
    f("_blockImage", _blockImage)("_checkImage", _checkImage)("_txtCount", _txtCount);
}

void MissionBlockDetail::Init(int inType, int inCount, bool isChecked)
{
    // The caller decides about the tick; it isn't worked out from the count. MissionItemDetail
    // passes true every time.
    _checkImage->SetActive(isChecked);
    ShowIcon(*_blockImage, inType);
    _txtCount->SetText(std::to_string(inCount));
}
