#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

/// A pad, on which a block can stand on water.
class FloatingObject : public MRVBehaviour {
public:
    /// While it moves, the cell that it is leaving.
    int Index = -1;
    /// Of `EFloatingObjectType`.
    int Type = -1;
    /// It counts as no pad.
    bool Sinked = false;
    bool IsMoving = false;

    void Init(int inIndex, int inType);
    void Draw();
    /// Calls back when it is so deep that its block goes under; hides at its end.
    void Sink(Callback<> inCallback);
    /// Calls back when it floats.
    void Rise(Callback<> inCallback);

private:
    void Animate(std::string_view inMotion, Callback<> onComplete = {}, Callback<> onTriggered = {});
};

/// For effects on pads, beside an `Animator`, which stands still until a state is asked for.
class FloatingObjectEffectAnimation : public MRVBehaviour {
public:
    /// At the event `EndFrame`.
    Callback<> OnCallback;

    void SetStateName(std::string_view inState);
    void Clear();

    void Methods(MethodList& m) override;

protected:
    void OnCreate() override;

private:
    void EndFrame() { OnCallback(); }
    /// "clip@group,clip".
    void PlaySound(std::string_view inSoundKey);
};
