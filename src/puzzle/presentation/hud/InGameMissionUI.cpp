#include "puzzle/presentation/hud/InGameMissionUI.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/InGameObjectPoolManager.h"
#include "puzzle/board/StageData.h"
#include "ui/PopupManager.h"

COMPONENT(InGameMissionUI);

namespace {
constexpr float FLYING_TIME = 0.4f;
const Vec3 PLACE = {90, 480};

const OrderedMap<int, int>& Goals()
{
    return StageDataManager::It().StageData.MissionData->GetItems();
}
int ToKey(int inType)
{
    return EBlockTypeUtil::IsTriggerBlock(inType) ? int(EBlockType::TRIGGER_BRUMBLE) : inType;
}
} // namespace

void InGameMissionUI::Init()
{
    FlyingBlockCount = 0;
    _shown.clear();
    for (const auto& [key, count] : Goals())
        _shown[key] = 0;
}

void InGameMissionUI::FlyBlock(Block& inBlock)
{
    ++FlyingBlockCount;
    inBlock.ScaleTo(0.6f, FLYING_TIME);
    inBlock.MoveTo({PLACE.XY(), inBlock.transform().LocalPosition().z}, FLYING_TIME,
                   {&inBlock, &Block::OnArrivedAtUI});
}

void InGameMissionUI::UpdateMissionUI(Block& inBlock)
{
    --FlyingBlockCount;
    UpdateMission(inBlock.Type, 1);
    InGameObjectPoolManager::It().PushBlock(inBlock);
}

int InGameMissionUI::GetMissionUIItemCount(int inType) const
{
    const int* goal = Goals().Find(ToKey(inType));
    return goal ? *goal - GetMissionItemCurrentUICount(inType) : -1;
}

int InGameMissionUI::GetMissionItemCurrentUICount(int inKey) const
{
    const int* shown = _shown.Find(ToKey(inKey));
    return shown ? *shown : -1;
}

void InGameMissionUI::UpdateMission(int inKey, int inCount)
{
    if (int* shown = _shown.Find(ToKey(inKey)))
        *shown = std::min(*shown + inCount, *Goals().Find(ToKey(inKey)));
}

bool InGameMissionUI::IsCovered() const
{
    return !PopupManager::Instance().hasNoPopup();
}
