#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/objects/StaggeredParticles.h"

class SpriteRenderer;

/// A crate loses a board, or falls apart. Beside an `Animator`, whose states say when the crate may show
/// again and when all is over.
class WoodEffect : public MRVBehaviour {
public:
    static constexpr int PRELOAD_COUNT = 10;

    /// In place of what it showed, whose callbacks are dropped.
    void Display(int inIndex, int inOldType, int inNewType, Callback<> inCallback, Callback<> onTriggered);
    /// Where nobody sees it, so that its pictures are ready.
    void DisplayForCaching(Callback<> inCallback);
    /// Ends at once, with both callbacks.
    void Cancel();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

private:
    void PlayEffect(std::string_view inName);
    void OnTriggered() { std::exchange(_triggered, {})(); }
    void OnRemoved();

    Ref<SpriteRenderer> _mainImage, _nextLevelImage;
    Ref<SceneObject> _particle, _particleBox;
    StaggeredParticles _particles;
    Callback<> _triggered, _callback;
};

/// Shows the hits on crates: a cell has one effect at a time.
class WoodEffector : public Tracked {
public:
    void Display(int inIndex, int inOldType, int inNewType, Callback<> inCallback, Callback<> onTriggered);

private:
    std::array<Ref<WoodEffect>, CELL_COUNT> _displayingEffect;
};
