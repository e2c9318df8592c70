#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "ui/MRVBitmapFont.h"

/// A bare number of moves, for scenes that have no card of the stage.
class TurnCount : public MRVBehaviour {
public:
    void Init(int inTurnCount) { UpdateCount(inTurnCount); }
    void UpdateCount(int inCount) { txtCount->SetText(std::to_string(inCount)); }
    void Fields(FieldList& f) override { f("txtCount", txtCount); }

private:
    Ref<MRVBitmapFont> txtCount;
};
