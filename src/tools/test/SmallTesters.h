#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "ui/MrvPopup.h"

/// Plays a state of the machine on its object, and logs how far that is until it has ended.
class WaitAnimationTester : public MRVBehaviour {
public:
    bool AnimatorIsPlaying(std::string_view inStateName) const;

    void Fields(FieldList& f) override { f("aniId", aniId); }

    std::string aniId = "RepairEnd_1";

protected:
    void OnStart() override { StartRoutine(Co_Watch()); }

private:
    Routine Co_Watch();
};

/// Does only what every popup does.
class PopupSampleTest : public MrvPopup {};

/// Marks a label as the developers' own. It writes nothing into it.
class CurrentQuestIDViewer : public MRVBehaviour {};
