/*
 * Flips the game's double speed with each click and names the speed now in force. The state lives
 * in the mission manager and not in the button, so the label is read from there again after a
 * click and at every show.
 */
#include "engine/SceneObject.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "story/missions/MissionScriptEventManager.h"

/// Lets a mission's scene run twice as fast, and says how fast it runs.
class FastForwardButton : public Component {
public:
    void OnClick()
    {
        MissionScriptEventManager& story = MissionScriptEventManager::Instance();
        story.SetFastFoward(!story.IsFastForward());
        UpdateText();
    }
    void UpdateText()
    {
        _text->SetText(ProjectExtensions::Locale(
            MissionScriptEventManager::Instance().IsFastForward() ? "SPEED_2X" : "SPEED_1X"));
    }

    void Fields(FieldList& f) override { f("_text", _text); }
    void Methods(MethodList& m) override { m("OnClick", &FastForwardButton::OnClick); }

protected:
    void OnShow() override { UpdateText(); }

private:
    Ref<Label> _text;
};

COMPONENT(FastForwardButton);
