/*
 * Keeps the creatures of a level from its start until they are caught. Init pairs each place found
 * with a creature from the pool; a broken cell leads through GetObjectAt to Attack's test of the
 * ice, and Catch hands the creature to its own animation, which returns it to the pool at the end.
 * The list holds those still hiding, so a creature on its flight is no longer found by its cells.
 */
#include "puzzle/objects/goals/HiddenObjectLayer.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EBoardObjectType.h"
#include "puzzle/cells/EBoardTileType.h"
#include "puzzle/level/HiddenObjData.h"
#include "puzzle/level/MissionData.h"
#include "puzzle/level/StageData.h"
#include "puzzle/objects/goals/HiddenObjectInitiator.h"
#include "puzzle/objects/goals/HiddenVeskoObject.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/rules/BoardTileManager.h"
#include "puzzle/rules/MissionManager.h"

COMPONENT(HiddenObjectLayer);

void HiddenObjectLayer::Init()
{
    const StageData& level = StageDataManager::It().StageData;
    if (!level.MissionData->HasHiddenObjMissionType())
        return;
    for (const HiddenObjInfo& place : HiddenObjectInitiator::InitHiddenObjects(level))
        _veskos.emplace_back(InGameObjectPoolManager::It().HiddenObjects.Get(sceneObject()))->SetData(place);
}

void HiddenObjectLayer::Clear(bool isRestart)
{
    _veskos.clear();
    // Creatures in flight were moved under the effect layer by their own Catch, so clearing this
    // layer's object alone would not reach them.
    InGameObjectPoolManager::It().HiddenObjects.TakeBack(LayerManager::It().EffectLayer->sceneObject());
    InGameObjectPoolManager::It().HiddenObjects.Clear(sceneObject(), isRestart);
}

void HiddenObjectLayer::Attack(int inIndex)
{
    const Ref<HiddenVeskoObject> creature = GetObjectAt(inIndex);
    const auto hasIce = [](int index) {
        return EBoardTileTypeUtil::IsIceTile(BoardTileManager::It().GetTypeAt(index));
    };
    // The board must already hold the tile types after the hit: one occupied cell that still
    // counts as ice keeps the creature hidden.
    if (creature && creature->Type() == EHiddenObjectType::VESKO &&
        std::ranges::none_of(creature->GetOccupiedIndice(), hasIce))
        Catch(creature);
}

void HiddenObjectLayer::Catch(Ref<HiddenVeskoObject> inCreature)
{
    // The erase gives the number removed, so a second call for one creature ends here and the
    // mission is not counted twice.
    if (!std::erase(_veskos, inCreature))
        return;
    MissionManager::It().UpdateLazyMissionData(HiddenVeskoObject::MISSION_KEY);
    inCreature->Catch({this, [=] { InGameObjectPoolManager::It().HiddenObjects.Push(inCreature); }});
}

Ref<HiddenVeskoObject> HiddenObjectLayer::GetObjectAt(int inIndex) const
{
    for (const Ref<HiddenVeskoObject>& creature : _veskos)
        if (creature->OccupyAt(inIndex))
            return creature;
    return nullptr;
}
