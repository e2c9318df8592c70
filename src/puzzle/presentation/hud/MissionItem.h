#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Image;
class Label;

/// A goal on the goal panel: its picture, what was collected and how many are needed, and a tick when that is
/// done.
class MissionItem : public MRVBehaviour {
public:
    void Init(int inType, int inCount);
    void UpdateCount(int inCount);

    /// Still missing, and collected, as shown.
    int GetCount() const { return _totalCount - _currentCount; }
    int GetCurrentUICount() const { return _currentCount; }
    /// Where collected blocks fly.
    Vec3 Position() const;

    void Fields(FieldList& f) override;

private:
    void AdjustTextPosition();

    Ref<Image> _type, _imageClear;
    /// Both counts; moved so that their middle stays in its place.
    Ref<SceneObject> _textContainer;
    Ref<Label> _txtCurrentCount, _txtTotalCount;
    int _missionType = 0, _currentCount = 0, _totalCount = 0;
};

/// A goal in a popup: its picture, a number, and a tick.
class MissionBlockDetail : public MRVBehaviour {
public:
    void Init(int inType, int inCount, bool isChecked);
    void Fields(FieldList& f) override;

private:
    Ref<Image> _blockImage;
    Ref<SceneObject> _checkImage;
    Ref<Label> _txtCount;
};

/// A goal that lies ahead, beside a `MissionBlockDetail`: how many are needed, with the pale tick of a list
/// of things to do.
class MissionItemDetail : public MRVBehaviour {
public:
    void Show(int inType, int inCount) { GetComponent<MissionBlockDetail>()->Init(inType, inCount, true); }
};
