#pragma once
#include "engine/Component.h"

class Button;
class InputField;
class ScriptEventGraph;

/// The window with the graph. It also plays a scene by its name, without telling the server.
class ScriptEventEditor : public Component {
public:
    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;

private:
    void Play();

    /// The two halves of the scene's name: "AREA01_" and "MAILBOX".
    Ref<InputField> _folderNameField, _fileNamefield;
    Ref<Button> _playButton, _skipButton, _resetButton;
    Ref<ScriptEventGraph> _graph;
};
