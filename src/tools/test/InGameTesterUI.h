#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "storage/FileMap.h"

class InGameTesterTableView;
class InputField;

/// The tester's picker: any stage of the table, with any items, without hearts and without the town.
class InGameTesterUI : public MRVBehaviour {
public:
    /// Shows the stage that was played last, or the next one when that was cleared.
    void Init();
    /// Chooses a stage; starts it when it was chosen already.
    void SetStage(const std::string& inStageId);

    void OnClickStartButton();
    void OnClickStageButton(const std::string& inStageId) { SetStage(inStageId); }
    void OnClickItemButton(int inItemId);
    /// Under this id the server is told how the stages went. It is kept for the next start.
    void OnUserIdValueChanged();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;

private:
    void LoadFileMap();
    void StartStage(const std::string& inStageId);

    Ref<InGameTesterTableView> _tableView;
    Ref<InputField> _inputFieldUserId, _inputFieldStageNo;
    /// Seen beside the items that are taken along.
    std::array<Ref<SceneObject>, 3> _checkImages;
    FileMap _fileMap;
};
