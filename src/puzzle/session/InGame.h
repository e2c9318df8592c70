#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/session/InGameInitiator.h"

class InGameBGController;
class InGameBGPainter;
class InGameUI;
class MainEngine;

/// Sets a stage up, one step a frame, and opens it to the player.
class InGame : public MRVBehaviour {
public:
    /// False from the first step until the opening display has ended.
    inline static bool IsInitialized = false;

    void Init(Callback<> onInit);
    /// The opening display; after it the board takes touches.
    void ProcessInitialStep();

    void Fields(FieldList& f) override;

private:
    Routine Co_InitDatas(Callback<> onInit);
    void OnDisplayed();
    void OnInitialMotionsDisplayed();
    void CheckTutorial();

    Ref<MainEngine> _mainEngine;
    Ref<InGameUI> _inGameUI;
    Ref<InGameBGPainter> _bgPainter;
    Ref<InGameBGController> _bgController;
    InGameInitiator _initiator;
    int _initialMotionCompleteCount = 0;
};
