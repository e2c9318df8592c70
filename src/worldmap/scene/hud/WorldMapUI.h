#pragma once
#include "engine/interface/Button.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "server/client/model/ServerModel.h"

class Animator;
class Label;
class StageList;

/// What lies over the town: the counters above, and below the way to the stages.
class WorldMapUI : public MRVBehaviour, public ButtonListener {
public:
    /// Each bar slides in or out. Forced, it does so again when it is there already.
    void SetWorldMapUI(bool topShow, bool bottomShow, bool bForce);
    /// Fingers count on a bar only while it is shown.
    bool isTopUIShowing() const { return _top.isShowing; }

    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void OnStart() override;

private:
    struct Bar {
        Ref<Animator> animator;
        bool isShowing = true;
        void Show(bool inIsShown, bool inIsForced);
    };
    void OnStageInfo(ServerModel::EEventListenerKey = {});
    /// The current stage, or one before it.
    void ShowPopupPuzzle(int inStage);

    Bar _top, _bottom;
    Ref<Label> _stageIdx;
    Ref<Button> _btnStartStage;
    Ref<StageList> _stages;
};
