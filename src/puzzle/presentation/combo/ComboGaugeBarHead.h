#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Image;

/// The bead at the end of what the cleaner's gauge holds. It runs counter-clockwise from the top.
class ComboGaugeBarHead : public MRVBehaviour {
public:
    void Init();
    /// Shows it; 1 is the whole ring.
    void UpdatePosition(float inFillAmount);

    /// A little off the circle, by a table for each tenth of the ring.
    void AdjustPosition(float inFillAmount);
    static float GetXPosAt(int inValue);
    static float GetYPosAt(int inValue);

    void Fields(FieldList& f) override;

private:
    Ref<Image> _image;
    Ref<SceneObject> _rootTransform;
};
