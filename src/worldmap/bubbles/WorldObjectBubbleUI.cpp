#include "worldmap/bubbles/WorldObjectBubbleUI.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/client/model/ServerModel.h"
#include "worldmap/objects/WorldObject.h"
#include "worldmap/objects/WorldObjectManager.h"
#include "worldmap/town/MissionTime.h"
#include "worldmap/town/WorldMapManager.h"

COMPONENT(CharacterInteractionbubbleUI);
COMPONENT(WorldObjectBubbleUI);

void CharacterInteractionbubbleUI::Fields(FieldList& f)
{
    BaseBubbleUI::Fields(f);
    f("_characterBubble", _characterBubble);
}

void CharacterInteractionbubbleUI::Show(Callback<> inCallback, const std::string& inCharacterId,
                                        const std::string& inWorldObjectId)
{
    SetBubble(inCharacterId);
    _worldObject = WorldMapManager::Instance->ObjectManager()->GetObject(inWorldObjectId);
    BaseBubbleUI::Show(std::move(inCallback), 0);
}

void CharacterInteractionbubbleUI::Updater()
{
    if (_worldObject)
        SetPosition(_worldObject->uiPosition());
}

// ---- The mission's clock

void WorldObjectBubbleUI::Fields(FieldList& f)
{
    BaseBubbleUI::Fields(f);
    f("_timerBG", _timerBG)("_timerInnerBG", _timerInnerBG)("_checkBG", _checkBG)("_neddle", _neddle);
    f("_textTime", _textTime)("_textCoin", _textCoin);
}

void WorldObjectBubbleUI::Methods(MethodList& m)
{
    BaseBubbleUI::Methods(m);
    m("OnClick", &WorldObjectBubbleUI::OnClick);
}

void WorldObjectBubbleUI::Show(Callback<> inCallback, const ServerStatics::Mission& inMission)
{
    _mission = inMission;
    if (const auto* stat = ServerModel::Instance().mission_stat_set.Find(inMission.id))
        _completeTime = stat->complete_tm;
    _checkBG->SetActive(false);
    _timerBG->SetActive(false);
    BaseBubbleUI::Show(std::move(inCallback), -1);
    OnShow();
}

// Its clock has stopped while it was hidden.
void WorldObjectBubbleUI::OnShow()
{
    if (_mission)
        StartRoutine(UpdateIcon());
}

void WorldObjectBubbleUI::Updater()
{
    if (!_worldObject)
        _worldObject =
            WorldMapManager::Instance->ObjectManager()->GetObject(_mission->time_target_world_structure_id);
    if (_worldObject)
        SetPosition(_worldObject->uiPosition());
}

Routine WorldObjectBubbleUI::UpdateIcon()
{
    while (!_worldObject)
        co_await NextFrame{};
    for (TimeSpan left; (left = _completeTime - ServerModel::Instance().localServerTime()) > 0s;) {
        _timerBG->SetActive(true);
        _timerInnerBG->SetFillAmount(1 - float(left / 1s) / std::max(_mission->duration, 1));
        _neddle->transform().SetLocalAngle(_timerInnerBG->FillAmount() * -360);
        _textTime->SetText(MissionTime::DurationText(left) + " " +
                           ProjectExtensions::Locale("LEFT_TIME_POSTFIX"));
        _textCoin->SetText(std::to_string(MissionTime::PriceNow(*_mission, left)));
        co_await Seconds(1);
    }
    _checkBG->SetActive(true);
    _timerBG->SetActive(false);
}

void WorldObjectBubbleUI::OnClick()
{
    if (_worldObject)
        _worldObject->ClickObject();
}
