#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/level/StageData.h"
#include "tools/editor/EMTMenuType.h"

class CanvasGroup;
class InputField;
class Label;

/// The editor's menu bar: its modes, new, load and save, and the play test.
class MTMenuTab : public MRVBehaviour {
public:
    /// Of `EMTMenuType`. The board tab changes it by itself, between ground and hidden objects.
    int SelectedType = EMTMenuType::SETTING;
    void OnTabClicked(int inMode);
    /// The palette of the present mode.
    Ref<SceneObject> GetActiveLayer() const;

    void OnNewBtnClicked();
    void OnLoadBtnClicked();
    void OnIFLoadStageChanged() { _ifLoadStageValueChanged = true; }
    void OnLoadStaticBtnClicked();
    void OnLoadPrevStageBtnClicked() { StepBy(-1); }
    void OnLoadNextStageBtnClicked() { StepBy(1); }
    void LoadFileByFullPath(const std::string& inPath);
    /// False when the server's table has no such stage.
    bool LoadStageOnStatic(const std::string& inId);
    void LoadStageByData(const std::string& inData, bool isCompressed);

    void OnSaveDataBtnClicked();
    void OnSaveAllStaticMapClicked();

    /// Starts the play test, or stops it.
    void OnPlayBtnClicked();
    bool IsPlaying() const { return _edited.has_value(); }

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;

private:
    void ClearPuzzle();
    void CreateNewMap();
    void StepBy(int inStep);
    void Load(const std::function<std::optional<StageData>()>& inRead);
    static Routine Co_SaveAllStaticMap();
    void StartPlayTest();
    void StopPlayTest();
    void ShowPlayTest();

    /// By mode: the palettes, and what marks the mode's tab.
    std::vector<Ref<SceneObject>> _layers, _tabMarks;
    Ref<InputField> _ifLoadStage;
    Ref<Label> _playLabel;
    /// What gives way to a play test, and what comes with it.
    Ref<CanvasGroup> _whileEditing;
    Ref<SceneObject> _whilePlaying;

    bool _ifLoadStageValueChanged = false;
    /// -1 when the level came from a file, or from nothing.
    int _stageIdLoadedFromStatic = -1;
    /// The level, while a copy of it is played.
    std::optional<StageData> _edited;
};
