#pragma once
#include "engine/SceneObject.h"

class Camera;
class ScriptEventEditor;

/// Opens a panel beside the town: the cameras leave the right of the screen to it.
class SideEditor : public Component {
public:
    void OnOpenOrClose();

    std::vector<Ref<::Camera>> Camera;

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override { m("OnOpenOrClose", &SideEditor::OnOpenOrClose); }

protected:
    /// The cameras outlive it.
    void OnDestroy() override { Narrow(false); }

private:
    void Narrow(bool inIsNarrow) const;

    Ref<ScriptEventEditor> _scriptEventManager;
    Ref<SceneObject> _panel;
    bool _isEnable = false;
};

/// Shows one of the panel's windows.
class SideEditorMenu : public Component {
public:
    void Select(int inIndex);
    void Fields(FieldList& f) override { f("_windows", _windows); }

protected:
    void OnStart() override { Select(0); }

private:
    std::vector<Ref<SceneObject>> _windows;
};

/// Beside a toggle below the menu: chooses its window.
class SideEditorMenuToggle : public Component {
public:
    void OnClick(bool inIsOn);
    void Fields(FieldList& f) override { f("_index", _index); }

protected:
    void OnCreate() override;

private:
    Ref<SideEditorMenu> _menu;
    int _index = 0;
};
