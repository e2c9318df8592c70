#pragma once
#include "ui/MRVBaseTableView.h"
#include "ui/MRVBitmapFont.h"

/// A stone on the way, with the number of its stage.
class StageStone : public MRVHorizontalTableViewCell {
public:
    enum EState { CLEARED, CURRENT, AHEAD };
    void Show(EState inState);
    void Fields(FieldList& f) override { f("number", _number)("star", _star); }

private:
    Ref<MRVBitmapFont> _number;
    Ref<SceneObject> _star;
};

/// The way itself, with all stages that there are.
class StageList : public MRVHorizontalTableView {
public:
    void SetCurrentStage(int inStage);

protected:
    void ResetCell(int inLine, int inPlace, MRVBaseTableViewCell& inCell) override;

private:
    int _current = 0;
};
