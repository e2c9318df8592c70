#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

template <class T> class TemplatePool;

/// Shows a drag of the automatic player: a finger that fades on its way.
class InGameTesterTouchPointer : public MRVBehaviour {
public:
    /// It goes back to the pool when it is there.
    void MoveTo(float inX, float inY, TemplatePool<InGameTesterTouchPointer>& ioPool);
};
