#include "puzzle/items/tutorial/InGameTutoFinger.h"
#include "engine/motion/Figure.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/items/ItemRemoveAtInfo.h"
#include "puzzle/items/tutorial/EIngameTutoStatus.h"
#include "puzzle/presentation/hud/InGameUI.h"

COMPONENT(InGameTutoFinger);

void InGameTutoFinger::Fields(FieldList& f)
{
    f("figure", _skeleton);
}

void InGameTutoFinger::Show(int inIndex, std::string_view inLabel)
{
    const Vec2 target = inIndex < CELL_COUNT ? Coordinate::ToBlockPosition(inIndex) : GetUIPosition(inIndex);
    Show(target + Vec2{FINGER_PIVOT_X, FINGER_PIVOT_Y - GameConfig::BLOCK_HEIGHT}, inLabel);
}

void InGameTutoFinger::Show(Vec3 inPosition, std::string_view inLabel)
{
    sceneObject().SetActive(true);
    transform().SetPosition(inPosition);
    _skeleton->transform().SetLocalPosition({});
    _skeleton->SetAnimation(inLabel, true);
}

Vec2 InGameTutoFinger::GetUIPosition(int inId)
{
    return inId == InGameTutorialUIMask::ITEM_AX
               ? LayerManager::It().InGameUI->ItemRemoveAtInfo()->transform().Position().XY()
               : Vec2();
}
