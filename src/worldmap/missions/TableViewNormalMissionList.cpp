#include "worldmap/missions/TableViewNormalMissionList.h"
#include "base/Lists.h"
#include "engine/files/Preferences.h"
#include "engine/interface/ScrollView.h"
#include "server/data/statics/Statics.h"
#include "story/missions/MissionEventManager.h"
#include "ui/sound/SoundManager.h"
#include "worldmap/missions/PopupNormalMissionList.h"
#include "worldmap/missions/TableViewNormalMissionListCell.h"

COMPONENT(TableViewNormalMissionList);

using ExtensionMethod::IsNullOrEmpty;

namespace {
/// How far beside the list a row is out of sight, how long it takes there, and how long after the one before.
constexpr float ASIDE = 700, SLIDE_SECONDS = 0.5f, STAGGER = 0.1f;

std::string SeenKey(const ServerStatics::Mission& inMission)
{
    return IsNullOrEmpty(inMission.group_id) ? "show_mission_" + inMission.id
                                             : "show_group_mission_" + inMission.group_id;
}

Tween Slide(TableViewNormalMissionListCell& ioCell, Vec2 inTo, float inSeconds, EEase inEase)
{
    return Tween::AnchoredMove(ioCell.rectTransfrom(), inTo, inSeconds).SetEase(inEase);
}
} // namespace

void TableViewNormalMissionList::Fields(FieldList& f)
{
    f("_content", _content)("_tempcell", _tempcell)("_topBorder", _topBorder)("_bottomBorder", _bottomBorder);
    f("_spaceY", _spaceY)("front_gradation", _frontGradation)("back_gradation", _backGradation);
}

// ---- Which mission is which

void TableViewNormalMissionList::Reset(int inAreaId, Ref<PopupNormalMissionList> inParent, bool inTutorial)
{
    _parent = inParent;
    _isTutorial = inTutorial;
    MissionEventManager& missions = MissionEventManager::Instance();
    for (const std::string& id : missions.PrevCompleteMissionIds())
        if (const Mission* done = Statics::Instance().mission.Find(id))
            _clearMissionList.push_back(done);
    for (const Mission* mission : missions.GetMissionList(inAreaId, EMissionType::NORMAL)) {
        const bool isNew = IsUnlockedNow(*mission) || Preferences::GetInt(SeenKey(*mission)) == 0;
        (isNew ? _aliveMissionList : _missionList).push_back(mission);
    }
    AdjustScrollContentSize(_missionList.size() + _clearMissionList.size());
    StartRoutine(UpdateCells());
}

// One that follows another of its own group takes over that one's row.
bool TableViewNormalMissionList::IsUnlockedNow(const Mission& inMission)
{
    for (auto done = _clearMissionList.begin(); done != _clearMissionList.end();) {
        if (!Lists::Has(inMission.PrevMissionIds(), (*done)->id)) {
            ++done;
        } else if (inMission.group_id != "null" && inMission.group_id == (*done)->group_id) {
            _checkedGroupType.push_back(inMission.group_id);
            done = _clearMissionList.erase(done);
        } else {
            return true;
        }
    }
    return false;
}

std::string TableViewNormalMissionList::GetSampleSubType() const
{
    const auto& missions = _missionList.empty() ? _aliveMissionList : _missionList;
    return missions.empty() ? "" : missions.back()->sub_type;
}

// ---- The replay

Routine TableViewNormalMissionList::UpdateCells()
{
    _parent->SetAnimationDelay(true);
    Cells finished, shown;
    for (const Mission* mission : _clearMissionList) {
        finished.push_back(CreateCell(finished.size(), *mission, true));
        finished.back()->DisableAllButtons();
    }
    const MissionEventManager& missions = MissionEventManager::Instance();
    const auto isGift = [&](const Mission* inMission) {
        return !IsNullOrEmpty(inMission->item_ids) &&
               missions.GetTotalMissionCountByGroupId(inMission->area, EMissionType::NORMAL,
                                                      inMission->group_id) ==
                   missions.GetCompleteMissionCountByGroupId(inMission->area, EMissionType::NORMAL,
                                                             inMission->group_id);
    };
    if (std::ranges::any_of(_missionList, isGift))
        _parent->OnMissionClearShowGift(true);
    for (const Mission* mission : _missionList)
        shown.push_back(CreateCell(finished.size() + shown.size(), *mission, false));
    while (!_animating) {
        _content->rectTransform().SetAnchoredPosition({});
        co_await NextFrame{};
    }

    co_await Co_TickOff(finished, shown);
    StartRoutine(_parent->Co_ProgressBarMove());
    if (!_clearMissionList.empty())
        co_await Co_CloseUp(shown);
    if (!_aliveMissionList.empty())
        co_await Co_BringIn();

    _parent->SetAnimationDelay(false);
    if (_aliveMissionList.empty() && _missionList.empty())
        _parent->SetCommingSoon(0);
    Publish(PopupNormalMissionList::MessageInteraction{true});
}

// The boxes of the groups all at once; then the stamp, row by row; then these rows leave.
Routine TableViewNormalMissionList::Co_TickOff(Cells inFinished, Cells inShown)
{
    RoutineHandle lastBox;
    for (const auto& cell : inShown)
        if (cell->IsGroupCheckAnimationTarget()) {
            lastBox = cell->StartGroupCheckAnimation({});
            if (cell->IsGroupCheckComplete())
                inFinished.push_back(cell);
        }
    co_await lastBox;
    for (const auto& cell : inFinished)
        co_await cell->StartCheckAnimation({});
    Tween last;
    for (const auto& cell : inFinished) {
        SoundManager::Instance().Play("UI_Mission_Clear", "sfx_ui");
        last = Slide(*cell, {-ASIDE, Tween::KEEP}, SLIDE_SECONDS, EEase::IN_BACK);
        co_await Seconds{STAGGER};
    }
    co_await last;
}

Routine TableViewNormalMissionList::Co_CloseUp(Cells inShown)
{
    Tween last;
    for (size_t i = 0; i < inShown.size(); ++i) {
        last = Slide(*inShown[i], {Tween::KEEP, GetCellPosY(i)}, 0.2f * _clearMissionList.size(),
                     EEase::OUT_BACK);
        co_await Seconds{STAGGER};
    }
    co_await last;
    AdjustScrollContentSize(_missionList.size());
}

Routine TableViewNormalMissionList::Co_BringIn()
{
    SoundManager::Instance().Play("UI_New_Mission", "sfx_ui");
    AdjustScrollContentSize(_missionList.size() + _aliveMissionList.size());
    Tween last;
    bool hasGift = false;
    size_t index = _missionList.size();
    for (const Mission* mission : _aliveMissionList) {
        Preferences::Set(SeenKey(*mission), 1);
        if (!IsNullOrEmpty(mission->item_ids) && !std::exchange(hasGift, true))
            _parent->OnMissionClearShowGift(false);
        const auto cell = CreateCell(index, *mission, false);
        cell->rectTransfrom().SetAnchoredPosition({ASIDE, GetCellPosY(index++)});
        last = Slide(*cell, {0, Tween::KEEP}, SLIDE_SECONDS, EEase::OUT_BACK);
        co_await Seconds{STAGGER};
    }
    co_await last;
}

// ---- Where the rows lie

Ref<TableViewNormalMissionListCell>
TableViewNormalMissionList::CreateCell(size_t inIndex, const Mission& inData, bool isClearedMission)
{
    SceneObject& row = _tempcell->sceneObject().Copy(_content);
    row.SetName(inData.id);
    row.SetActive(true);
    const auto cell = row.GetComponent<Cell>();
    cell->Reset(inData, _parent);
    cell->SetCheckBox(Lists::Has(_checkedGroupType, inData.group_id));
    if (_isTutorial && !isClearedMission)
        cell->SetTutorialArrow();
    row.rectTransform().SetAnchoredPosition({0, GetCellPosY(inIndex)});
    return cell;
}

float TableViewNormalMissionList::CellHeight() const
{
    return _tempcell->rectTransfrom().Size().y;
}

float TableViewNormalMissionList::GetCellPosY(size_t inIndex) const
{
    return -(inIndex * (CellHeight() + _spaceY) + _topBorder + CellHeight() / 2);
}

void TableViewNormalMissionList::AdjustScrollContentSize(size_t inCellCount)
{
    RectTransform& content = _content->rectTransform();
    if (inCellCount > 0)
        content.SetSize({content.Size().x, CellHeight() / 2 - GetCellPosY(inCellCount - 1) + _bottomBorder});
}

void TableViewNormalMissionList::SetScroll(bool inIsElastic)
{
    GetComponent<ScrollView>()->SetElastic(inIsElastic);
    _content->rectTransform().SetAnchoredPosition({});
}

void TableViewNormalMissionList::UpdateGradations()
{
    constexpr float FULLY_AT = 20;
    const RectTransform& content = _content->rectTransform();
    const float above = content.AnchoredPosition().y;
    const float below = content.Size().y - sceneObject().rectTransform().Size().y - above;
    if (_frontGradation)
        _frontGradation->SetAlpha(std::clamp(above / FULLY_AT, 0.f, 1.f));
    if (_backGradation)
        _backGradation->SetAlpha(std::clamp(below / FULLY_AT, 0.f, 1.f));
}
