#pragma once
#include "engine/draw/SpriteRenderer.h"
#include "foundation/lifetimes/MRVBehaviour.h"

/// A dark sheet over the world that comes slowly and goes at once.
class DimmedHelper : public MRVBehaviour {
public:
    void SetVisible(bool inVisible);
    /// Fades in from nothing.
    void Show();

    void Fields(FieldList& f) override { f("image", _dimmedImage); }

private:
    Ref<SpriteRenderer> _dimmedImage;
};
