#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// The gauge of the robot cleaner. Not built yet: there is none to be seen, and the table of stages bars the
/// item that brings one.
class CleanerGaugeUI : public MRVBehaviour {
public:
    void Init() { sceneObject().SetActive(false); }
    /// A new cleaner flies to a cell.
    void DisplayCreateNewCleanerAnimation(int /*inIndex*/, Callback<> onLanded) { onLanded(); }
};
