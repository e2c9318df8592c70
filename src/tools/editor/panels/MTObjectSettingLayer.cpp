/*
 * Chooses which property panel of the editor is on show for a thing on the board. Opening a panel
 * first hides all children of this scene object, then activates the one that fits. The Modify
 * methods turn a tile or block type into a panel kind and go through ActivateLayer, except for
 * warps, which bring a callback along. ClearData empties the panels and leaves the goals on show.
 */
#include "tools/editor/panels/MTObjectSettingLayer.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/level/StageData.h"
#include "tools/editor/Editor.h"
#include "tools/editor/MTLogManager.h"

COMPONENT(MTObjectSettingLayer);

using enum EMTObjectSettingType;

void MTObjectSettingLayer::Fields(FieldList& f)
{
    f("Default", _default)("Goals", MissionTypeSettingLayer)("Waterway", _waterwaySetting);
    f("Gully", _gullySetting)("Floating", _floatingObjectSetting)("Bunny", _bushBunnySettingLayer);
    f("Drone", _droneSettingLayer)("Spawner", BlockPlantSettingLayer)("Popcorn", _popcornMachineSettingLayer);
    f("Warp", _warpSettingLayer)("Cleaner", _robotCleanerSettingLayer)("HiddenAuto",
                                                                       HiddenObjAutoSettingLayer);
    f("GravityEffect", GravityEffectSettingLayer);
}

void MTObjectSettingLayer::ActivateLayer(EMTObjectSettingType inKind, int inIndex)
{
    Clear();
    switch (inKind) {
    // Two panels open together here, for the same cell, as they do for GULLY.
    case WATERWAY:
        _waterwaySetting->Activate(inIndex);
        return _floatingObjectSetting->Activate(inIndex);
    case GULLY:
        _gullySetting->Activate(inIndex);
        return _floatingObjectSetting->Activate(inIndex);
    case BUSH_BUNNY:
        return _bushBunnySettingLayer->Activate(inIndex);
    case BLOCK_PLANT:
        return BlockPlantSettingLayer->Activate(inIndex);
    case DRONE:
        return _droneSettingLayer->Activate(inIndex);
    case POPCORN_MACHINE:
        return _popcornMachineSettingLayer->Activate(inIndex);
    case ROBOT_CLEANER:
        return _robotCleanerSettingLayer->Activate();
    case HIDDEN_OBJ_AUTO:
        return HiddenObjAutoSettingLayer->Activate(inIndex);
    case MISSION_TYPE_SETTING:
        return MissionTypeSettingLayer->Activate();
    case GRAVITY_EFFECT:
        return GravityEffectSettingLayer->Activate();
    // DEFAULT ends here, and so do FAIRY_BOTTLE and WARP, which have no case. A warp's panel needs
    // more than an index and opens through ModifyWarpInfo.
    default:
        return _default->SetActive(true);
    }
}

void MTObjectSettingLayer::Clear()
{
    // Goes by the scene's children, not by the fields above, so a panel added below this object is
    // hidden too.
    for (size_t panel = 0; panel < sceneObject().ChildCount(); ++panel)
        sceneObject().Child(panel).SetActive(false);
}

void MTObjectSettingLayer::ClearData()
{
    // Panels are hidden before they are emptied, as one may save on hiding and would then save
    // blanks.
    Clear();
    MissionTypeSettingLayer->Clear();
    _waterwaySetting->ClearData();
    _gullySetting->ClearData();
    _bushBunnySettingLayer->ClearData();
    _droneSettingLayer->ClearData();
    BlockPlantSettingLayer->ClearData();
    _popcornMachineSettingLayer->ClearData();
    _warpSettingLayer->ClearData();
    _robotCleanerSettingLayer->ClearData();
    HiddenObjAutoSettingLayer->ClearData();
    GravityEffectSettingLayer->ClearData();
    // The panel of the goals is only shown. `ActivateLayer` would fill it from the level that goes, into
    // which a panel may have saved when it was hidden above.
    MissionTypeSettingLayer->sceneObject().SetActive(true);
}

void MTObjectSettingLayer::ModifyBoardTileInfo(int inIndex, int inTileType)
{
    if (EBoardTileTypeUtil::IsGully(inTileType))
        return ActivateLayer(GULLY, inIndex);
    if (!EBoardTileTypeUtil::IsWaterway(inTileType))
        return;
    // Checked before ActivateLayer, so the panel that is open stays when there is no waterway data
    // to edit.
    if (!Editor::Level().GetWaterwayData(inIndex))
        return MTLogManager::It().LogError(
            "Unable to modify. set the waterway first.\nDouble click the object that you want to modify.");
    ActivateLayer(WATERWAY, inIndex);
    _waterwaySetting->ModifyDetailInfo(inIndex);
}

void MTObjectSettingLayer::ModifyBlockInfo(int inIndex, int inBlockType)
{
    // Blocks of other kinds leave the open panel as it is.
    if (EBlockTypeUtil::IsBushBlock(inBlockType))
        ActivateLayer(BUSH_BUNNY, inIndex);
    else if (inBlockType == EBlockType::DRONE_START)
        ActivateLayer(DRONE, inIndex);
    else if (inBlockType == EBlockType::POPCORN_MACHINE)
        ActivateLayer(POPCORN_MACHINE, inIndex);
}

void MTObjectSettingLayer::ModifyWarpInfo(int inId, int inLhsIndex, int inRhsIndex, int inType,
                                          MTWarpSettingLayer::OnValueChanged inOnValueChanged)
{
    // Needed here because ActivateLayer, which clears for the others, isn't used.
    Clear();
    _warpSettingLayer->Activate({inId, inLhsIndex, inRhsIndex, inType}, std::move(inOnValueChanged));
}
