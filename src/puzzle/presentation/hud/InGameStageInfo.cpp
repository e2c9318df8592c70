/*
 * Fills the card with the stage number and the moves or seconds that are left. Init reads the
 * StageDataManager and the MissionManager, so both must know the stage by then. Afterwards
 * UpdateTurn or UpdateTime overwrites the same label with whatever the caller has counted.
 */
#include "puzzle/presentation/hud/InGameStageInfo.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/level/StageData.h"
#include "puzzle/presentation/hud/Punch.h"
#include "puzzle/rules/MissionManager.h"
#include "ui/MRVBitmapFont.h"

COMPONENT(InGameStageInfo);

void InGameStageInfo::Fields(FieldList& f)
{
    f("_levelTextContainer", _levelTextContainer)("_stage", _stage)("_stageId", _stageId);
    f("_stageKind", _stageKind)("_remainTurn", _remainTurn);
}

void InGameStageInfo::Init()
{
    const StageData& level = StageDataManager::It().StageData;
    const bool isTimed = level.StageMode == EStageMode::TIME;
    if (isTimed)
        UpdateTime(level.TimeSec);
    else
        _remainTurn->SetText(std::to_string(level.TurnCount));
    if (GameConfig::INGAME_MAP_EDITOR)
        return;

    _stage->SetText(ProjectExtensions::Locale("STAGE"));
    _stageKind->SetText(isTimed ? ProjectExtensions::Locale("TIME") : ProjectExtensions::Locale("MOVES"));
    const std::string& id = MissionManager::It().StageId;
    if (id.empty())
        return;
    // Keeps what follows the last underscore: "a_12" gives "12". Without one, rfind returns npos,
    // adding 1 wraps to 0, and the whole id is kept.
    const std::string number = id.substr(id.rfind('_') + 1);
    _stageId->SetText(number);
    // By the digits of the number.
    constexpr float MIDDLES[] = {0, 12, 8, 3, -2};
    // Two digits give MIDDLES[2], which is 8. Five or more would lie past the table and give 0.
    _levelTextContainer->transform().SetLocalPosition(
        {number.size() < std::size(MIDDLES) ? MIDDLES[number.size()] : 0, 0});
}

void InGameStageInfo::UpdateTurn(int inCount)
{
    _remainTurn->SetText(std::to_string(inCount));
    Punch(_remainTurn->transform(), 0.25f);
}

void InGameStageInfo::UpdateTime(float inSeconds)
{
    // Rounded up, so 0:00 appears only once the time is really over: 75.3 becomes 76 and shows as
    // 1:16.
    const int seconds = int(std::ceil(inSeconds));
    _remainTurn->SetText(Text::Format("{0}:{1:00}", seconds / 60, seconds % 60));
}

Transform& InGameStageInfo::RemainTurnTransform() const
{
    return _remainTurn->transform();
}

// The mask lies on the panel of the goals, whose height goes by their number.
Ref<Image> InGameStageInfo::MissionPanelMask() const
{
    return sceneObject().Parent()->FindAnywhere("MissionPanelMask")->GetComponent<Image>();
}
