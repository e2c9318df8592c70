/*
 * Announces missions that have become possible, each as a panel sliding along a line at the top of
 * the screen. The line keeps a list of the panels that haven't ended. A panel arrives, waits for
 * its time or to be told, plays its end and calls back, which takes it off the list. When the list
 * is empty the line slides away, and only then are the panels' objects destroyed.
 */
#include "story/panels/NextMissionUI.h"
#include "engine/Template.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/statics/Statics.h"
#include "ui/sound/SoundManager.h"
#include "worldmap/map/TownAssets.h"

COMPONENT(NextMissionPanel);
COMPONENT(NextMissionUI);

// ---- A panel

void NextMissionPanel::Fields(FieldList& f)
{
    f("_animator", _animator)("_icon", _icon)("_textDesc", _textDesc);
}

void NextMissionPanel::Methods(MethodList& m)
{
    m("OnCompleteBegan", &NextMissionPanel::OnCompleteBegan)("OnCompleteEnded",
                                                             &NextMissionPanel::OnCompleteEnded);
}

void NextMissionPanel::Begin(Callback<> inCallback, const std::string& inMissionId, float inDuration)
{
    SoundManager::Instance().Play("UI_New_Mission_Open", "sfx_ui");
    _callback = std::move(inCallback);
    _missionId = inMissionId;
    _duration = inDuration;
    if (const auto* mission = Statics::Instance().mission.Find(inMissionId)) {
        _textDesc->SetText(ProjectExtensions::Locale(mission->name));
        if (const auto icon = TownAssets::GetSprite("mission_icons", mission->icon))
            _icon->SetSprite(icon);
    }
    _animator->Play("Begin");
}

// The slide and the clip end in the same frame, in either order.
void NextMissionPanel::Arrive()
{
    // A panel that was told to leave while still sliding already plays "End", which "Arrival"
    // would replace.
    if (_ended)
        return;
    OnCompleteBegan();
    _animator->Play("Arrival");
}

// Reached from the clip and from Arrive, but only the first call starts the clock. The tween moves
// nothing: it serves as a timer of _duration seconds. With a negative duration there is no timer,
// and the panel stays until End is called.
void NextMissionPanel::OnCompleteBegan()
{
    if (!std::exchange(_hasBegun, true) && _duration >= 0)
        Tween::Number(*this, 0, 1, _duration, {}).OnComplete(this, [this] { End(); });
}

void NextMissionPanel::End()
{
    // The timer and EndMissionPanel may both end the panel; the flag lets the callback run once.
    if (std::exchange(_ended, true))
        return;
    _animator->Rebind();
    _animator->Play("End");
    SoundManager::Instance().Play("UI_New_Mission_Close", "sfx_ui");
    _callback();
}

void NextMissionPanel::End(std::string_view inMissionId)
{
    if (CheckMissionId(inMissionId))
        End();
}

// ---- The line

void NextMissionUI::Fields(FieldList& f)
{
    f("_rightEdgeSpaceX", _rightEdgeSpaceX)("_panelSpaceX", _panelSpaceX)("_line", _line);
}

void NextMissionUI::BeginMissionPanel(const std::string& inMissionId, float inDuration)
{
    // A mission whose panel hasn't ended yet gets no second one.
    if (std::ranges::any_of(_nextMissionPanelList,
                            [&](auto& inPanel) { return inPanel->CheckMissionId(inMissionId); }))
        return;
    sceneObject().SetActive(true);
    const float width = sceneObject().rectTransform().Size().x;
    // No panel is live, but the line may still be sliding away with ended ones on it. These are
    // removed, and the slide is killed, since its completion would remove the new panel as well.
    if (!CheckNextMissionShowing()) {
        RemoveAllPanels();
        RectTransform& line = _line->rectTransform();
        Tween::KillAll(line);
        line.SetSizeDelta({0, 10});
        line.SetAnchoredPosition({0, -35});
        Tween::Size(line, {width, 10}, 0.7f).SetEase(EEase::OUT_BACK);
    }
    const auto panel = Template::Instantiate("Prefabs/WorldMap/Hud/NextMissionPanel", _line)
                           ->GetComponent<NextMissionPanel>();
    // Counted before the new panel joins the list. With a width of 1000, a panel space of 100 and
    // an edge space of -50, the first panel moves from -100 to 950 and the second from -200 to
    // 850.
    const float before = _panelSpaceX * float(_nextMissionPanelList.size());
    _nextMissionPanelList.push_back(panel);
    RectTransform& place = panel->sceneObject().rectTransform();
    place.SetAnchoredPosition({-before - _panelSpaceX, 0});
    Tween::AnchoredMove(place, {width + _rightEdgeSpaceX - before, 0}, 1)
        .SetEase(EEase::IN_QUAD)
        .OnComplete({panel, &NextMissionPanel::Arrive});
    const auto ended = [=, this] {
        std::erase(_nextMissionPanelList, panel);
        CheckFinished();
    };
    panel->Begin({this, ended}, inMissionId, inDuration);
}

void NextMissionUI::EndMissionPanel(const std::string& inMissionId)
{
    // Walks a copy, because a panel that ends erases itself from the list in its callback.
    for (const auto& panel : std::vector(_nextMissionPanelList))
        panel->End(inMissionId);
}

void NextMissionUI::CheckFinished()
{
    if (!CheckNextMissionShowing())
        Tween::AnchoredMove(_line->rectTransform(), {Tween::KEEP, 300}, 0.3f)
            .SetEase(EEase::IN_SINE)
            .OnComplete(this, &NextMissionUI::RemoveAllPanels);
}

void NextMissionUI::RemoveAllPanels()
{
    // Destroys what is below the line and not what is in the list, as ended panels have left the
    // list but still exist.
    _nextMissionPanelList.clear();
    for (const auto& panel : _line->GetComponentsBelow<NextMissionPanel>())
        panel->sceneObject().Destroy();
}
