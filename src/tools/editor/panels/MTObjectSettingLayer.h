#pragma once
#include "tools/editor/panels/MTBlockPlantSettingLayer.h"
#include "tools/editor/panels/MTChannelPanels.h"
#include "tools/editor/panels/MTHiddenObjAutoSettingLayer.h"
#include "tools/editor/panels/MTMissionTypeSettingLayer.h"
#include "tools/editor/panels/MTObjectPanels.h"
#include "tools/editor/panels/MTStagePanels.h"

enum class EMTObjectSettingType {
    DEFAULT = 0,
    WATERWAY = 1,
    GULLY = 2,
    FAIRY_BOTTLE = 3,
    BUSH_BUNNY = 4,
    BLOCK_PLANT = 5,
    DRONE = 6,
    POPCORN_MACHINE = 7,
    WARP = 8,
    ROBOT_CLEANER = 9,
    HIDDEN_OBJ_AUTO = 10,
    MISSION_TYPE_SETTING = 11,
    GRAVITY_EFFECT = 12,
};

/// Holds a panel for each thing that has properties, and shows one of them at a time.
class MTObjectSettingLayer : public MRVBehaviour {
public:
    /// The index is the thing's cell; for hidden objects their type.
    void ActivateLayer(EMTObjectSettingType inKind, int inIndex = -1);
    /// Hides them all.
    void Clear();
    /// They forget the level.
    void ClearData();

    // The panel for what is there, if it has one.
    void ModifyBoardTileInfo(int inIndex, int inTileType);
    void ModifyBlockInfo(int inIndex, int inBlockType);
    void ModifyBlockPlant(int inIndex) { ActivateLayer(EMTObjectSettingType::BLOCK_PLANT, inIndex); }
    void ModifyWarpInfo(int inId, int inLhsIndex, int inRhsIndex, int inType,
                        MTWarpSettingLayer::OnValueChanged inOnValueChanged);
    void ActiveRobotCleanerSettingLayer() { ActivateLayer(EMTObjectSettingType::ROBOT_CLEANER); }

    Ref<MTMissionTypeSettingLayer> MissionTypeSettingLayer;
    Ref<MTBlockPlantSettingLayer> BlockPlantSettingLayer;
    Ref<MTHiddenObjAutoSettingLayer> HiddenObjAutoSettingLayer;
    Ref<MTGravityEffectSettingLayer> GravityEffectSettingLayer;

    void Fields(FieldList& f) override;

private:
    Ref<SceneObject> _default;
    Ref<MTWaterwaySettingLayer> _waterwaySetting;
    Ref<MTGullySettingLayer> _gullySetting;
    Ref<MTFloatingObjectLayer> _floatingObjectSetting;
    Ref<MTBushBunnySettingLayer> _bushBunnySettingLayer;
    Ref<MTDroneSettingLayer> _droneSettingLayer;
    Ref<MTPopcornSettingLayer> _popcornMachineSettingLayer;
    Ref<MTWarpSettingLayer> _warpSettingLayer;
    Ref<MTRobotCleanerSettingLayer> _robotCleanerSettingLayer;
};
