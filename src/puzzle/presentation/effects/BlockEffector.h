#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/objects/goals/WoodEffect.h"

class EffectAnimation;

/// Shows what happens to blocks: bursts, blasts with their sounds, swaps, the rays of a rainbow, the cell
/// under the finger.
class BlockEffector : public MRVBehaviour {
public:
    void Preload();
    void Clear(bool isRestart);

    void DisplayCursorEffect(int inIndex);
    void HideCursorEffect();
    /// What lingers when the stage has been decided.
    void TurnOffEffects() { HideCursorEffect(); }
    void DisplayBlockSwipeEffect(int inSrcIndex, int inDstIndex);
    /// A block bursts, in all directions or away from a blast: then the direction, of `EDirection`, is that
    /// of the blast.
    void DisplayBlockRemovalEffect(int inIndex, int inType, int inDirection);
    void DisplaySpecialBlockRemovalEffect(int inIndex, int inType);
    /// A crate is hit; -1 is the new kind of one that breaks.
    void DisplayWoodExplosion(int inIndex, int inOldType, int inNewType, Callback<> inCallback,
                              Callback<> onTriggered);
    /// Something comes to rest at a place of the board.
    void DisplayBlockSettleEffect(Vec3 inPosition);
    /// The blocks around a cell give way to something heavy.
    void DisplayTensionAround(int inIndex);

    /// A ray from a rainbow to one of its targets, which is held until the rainbow is cleared.
    void DisplayRainbowLinkEffect(int inSrcIndex, int inDstIndex);
    void ClearRainbowAnimation(int inSrcIndex);

    void Fields(FieldList& f) override { f("Effects", _container); }

private:
    Ref<EffectAnimation> Play(int inEffect, int inIndex, std::string_view inState, int inDegrees = 0);
    void OnRayArrived(int inSrcIndex, int inDstIndex);

    Ref<SceneObject> _container;
    Ref<EffectAnimation> _cursorEffect;
    /// A new one for each run, so that nothing of the old one calls back.
    std::optional<WoodEffector> _woodEffector{std::in_place};
    /// By the cell of the rainbow.
    std::unordered_map<int, std::vector<Ref<EffectAnimation>>> _blockShockAni;
};
