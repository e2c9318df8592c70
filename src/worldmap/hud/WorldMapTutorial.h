#pragma once
#include "base/Event.h"
#include "engine/SceneObject.h"

class Button;

/// Lies over the town until the player has pressed the button that it points at.
class WorldMapTutorial : public Component {
public:
    struct MessageTrigger {
        std::string TriggerKey;
    };
    /// The player has his first star, and hasn't spent it.
    static bool IsDue();

    Event<> CompleteCallback;

    void Fields(FieldList& f) override { f("_keyForClose", _keyForClose); }

protected:
    void OnCreate() override;

private:
    std::string _keyForClose;
};

/// Tells such a lesson of the clicks of a button.
class WorldMapTutorialButtonTrigger : public Component {
public:
    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    Ref<Button> _targetButton;
    std::string _triggerKey;
};
