#pragma once
#include "foundation/MRVBehaviour.h"

/// The camera of a stage stands a little further away than in play, until the opening display.
class InGameCamera : public MRVBehaviour {
protected:
    void OnStart() override;
};
