#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Label;

/// A goal that was tried, beside a `MissionBlockDetail`: a tick when it is met, else what was collected of
/// what is needed.
class FailedMissionBlockDetail : public MRVBehaviour {
public:
    void Init(int inKey, int inCurrentCount, int inTotalCount);
    void Fields(FieldList& f) override;

private:
    Ref<Label> TXT_missionCount;
};
