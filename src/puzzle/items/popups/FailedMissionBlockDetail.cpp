/*
 * Fills one goal's entry, leaving the picture and the tick to the MissionBlockDetail on the same
 * object.
 */
#include "puzzle/items/popups/FailedMissionBlockDetail.h"
#include "engine/interface/Label.h"
#include "puzzle/presentation/hud/MissionItem.h"

COMPONENT(FailedMissionBlockDetail);

void FailedMissionBlockDetail::Fields(FieldList& f)
{
    f("TXT_missionCount", TXT_missionCount);
}

void FailedMissionBlockDetail::Init(int inKey, int inCurrentCount, int inTotalCount)
{
    const bool isMet = inCurrentCount >= inTotalCount;
    GetComponent<MissionBlockDetail>()->Init(inKey, inTotalCount, isMet);
    // 3 of 10 reads 3/10 with the 3 coloured; 10 of 10 leaves the text empty.
    TXT_missionCount->SetText(
        isMet ? "" : Text::Format("<color=#E0414E>{0}</color>/{1}", inCurrentCount, inTotalCount));
}
