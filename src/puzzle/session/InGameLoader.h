#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// Starts the stage and its music when the scene is there.
class InGameLoader : public MRVBehaviour {
protected:
    void OnStart() override;

private:
    void OnInit();
};
