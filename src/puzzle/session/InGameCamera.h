#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// The camera of a stage stands a little further away than in play, until the opening display. Then it
/// follows the shape of the screen.
class InGameCamera : public MRVBehaviour {
protected:
    void OnStart() override;
    void OnUpdate() override;
};
