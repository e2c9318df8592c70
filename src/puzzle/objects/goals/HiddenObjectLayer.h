#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class HiddenVeskoObject;

/// The creatures under the ice. One is caught when the last ice over it breaks.
class HiddenObjectLayer : public MRVBehaviour {
public:
    /// There are some only where they are a goal.
    void Init();
    void Clear(bool isRestart);

    /// The last ice of the cell broke.
    void Attack(int inIndex);
    void Catch(Ref<HiddenVeskoObject> inCreature);
    /// The one that still hides there, or none.
    Ref<HiddenVeskoObject> GetObjectAt(int inIndex) const;

private:
    std::vector<Ref<HiddenVeskoObject>> _veskos;
};
