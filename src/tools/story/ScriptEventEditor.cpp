/*
 * Plays a scene whose name is typed in two halves, and keeps the graph in step with what is
 * loaded. Play loads the scene, rebuilds the graph, clears the town's screen and starts the event
 * with a callback that restores the town.
 */
#include "tools/story/ScriptEventEditor.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "story/missions/MissionScriptEventManager.h"
#include "story/scenes/WorldMapScriptEventManager.h"
#include "tools/story/ScriptEventGraph.h"
#include "ui/PopupManager.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/town/WorldMapManager.h"
#include "worldmap/town/WorldMapMessages.h"

COMPONENT(ScriptEventEditor);

void ScriptEventEditor::Fields(FieldList& f)
{
    f("_folderNameField", _folderNameField)("_fileNamefield", _fileNamefield)("_graph", _graph);
    f("_playButton", _playButton)("_skipButton", _skipButton)("_resetButton", _resetButton);
}

void ScriptEventEditor::OnCreate()
{
    _playButton->Clicked.Add(this, &ScriptEventEditor::Play);
    _skipButton->Clicked.Add(this, [] { MissionScriptEventManager::Instance().SkipAllEvents(); });
    _resetButton->Clicked.Add({_graph, &ScriptEventGraph::Reset});
}

void ScriptEventEditor::Play()
{
    MissionScriptEventManager& story = MissionScriptEventManager::Instance();
    // Comes before the load, so a scene that is under way keeps its data.
    if (story.playingEvent())
        return;
    const bool isLoaded = story.LoadEventFromPackage(_folderNameField->GetText() + _fileNamefield->GetText());
    // Comes before the check, so the graph shows what the manager holds even after a failed load.
    _graph->Reset();
    if (!isLoaded)
        return;
    const auto idleScenes = WorldMapManager::Instance->ScriptEventManager();
    // Reverses what Play does below, whatever the bool says. It holds its own copy of idleScenes,
    // because the local is gone once Play returns.
    const auto giveBack = [idleScenes](bool) {
        PopupManager::Instance().CloseAll(false);
        WorldCameraController::Instance()->Clear();
        Publish(MessageWorldMapUI::MessageSetAllUIActive{true});
        idleScenes->StartIdleEvent();
    };
    idleScenes->StopIdleEvent();
    Publish(MessageWorldMapUI::MessageSetAllUIActive{false});
    story.StartEvent({&*idleScenes, giveBack});
}
