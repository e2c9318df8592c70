#pragma once
#include "foundation/MRVBehaviour.h"

/// What moves around the board. Not built yet.
class EnvironmentLayer : public MRVBehaviour {
public:
    void Init() {}
    void Clear(bool /*isRestart*/) {}
};
