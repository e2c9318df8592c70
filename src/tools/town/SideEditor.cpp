/*
 * Opens and closes the panel and narrows the cameras in step with it; toggles below the menu
 * choose which of its windows is shown.
 */
#include "tools/town/SideEditor.h"
#include "engine/draw/Camera.h"
#include "engine/interface/Toggle.h"
#include "tools/story/ScriptEventEditor.h"

COMPONENT(SideEditor);
COMPONENT(SideEditorMenu);
COMPONENT(SideEditorMenuToggle);

void SideEditor::Fields(FieldList& f)
{
    f("_scriptEventManager", _scriptEventManager)("_panel", _panel);
}

void SideEditor::OnOpenOrClose()
{
    _isEnable = !_isEnable;
    _panel->SetActive(_isEnable);
    Narrow(_isEnable);
}

// Also runs from `OnDestroy`, to give the cameras their full width back; beside the open panel
// they keep the left 70 percent.
void SideEditor::Narrow(bool inIsNarrow) const
{
    for (const auto& camera : Camera)
        if (camera)
            camera->SetViewport({0, 0, inIsNarrow ? 0.7f : 1, 1});
}

void SideEditorMenu::Select(int inIndex)
{
    // Hiding all first leaves just the chosen window open; an index beyond the list throws.
    for (const auto& window : _windows)
        window->SetActive(false);
    _windows.at(inIndex)->SetActive(true);
}

void SideEditorMenuToggle::OnCreate()
{
    _menu = sceneObject().GetComponentAbove<SideEditorMenu>();
    GetComponent<Toggle>()->Changed.Add(this, &SideEditorMenuToggle::OnClick);
}

void SideEditorMenuToggle::OnClick(bool inIsOn)
{
    // Going off needs no answer, as `Select` hides the other windows.
    if (inIsOn)
        _menu->Select(_index);
}
