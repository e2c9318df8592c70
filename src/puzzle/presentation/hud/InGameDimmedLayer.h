#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class SpriteRenderer;

/// A dark sheet over the board, above which it lifts what the player is to see or to choose from. Whatever
/// was lifted goes back to its depth in the end.
class InGameDimmedLayer : public MRVBehaviour {
public:
    /// For the axe: the blocks that it can hit, its button, and the goals.
    void ShowClickBloopDimmedLayer();
    /// For the robot cleaner: the blocks that it would take. Those of before are forgotten.
    void ShowCleanerDimmedLayer(const std::vector<int>& inBlocks);
    /// Fades, and puts everything back.
    void Close();

    /// Lifts the block of a cell, with the bunny and the pretzel on it. Some kinds only by force.
    void AddBlockAt(int inIndex, bool byForce);
    void AddBlocks();
    void AddBlocks(const std::vector<int>& inBlocks);
    /// Without force.
    static bool CheckDimmedableBlock(int inType);
    void AddTransform(Transform& inTransform) { AddTransform(inTransform, inTransform.Position().z); }
    /// It returns to another depth than its present one.
    void AddTransform(Transform& inTransform, float inZPos);
    /// Lifts a widget, which can still be touched.
    void AddCanvasTransform(SceneObject& inWidget);

    void TweenDimmedLayerAlpha(float inEndValue, float inTime, Callback<> onEnd);
    float GetDimmedLayerZPos() const { return transform().Position().z; }

protected:
    void OnCreate() override;

private:
    void Darken();
    void Restore();

    /// With the depths that they return to.
    std::vector<std::pair<Ref<Transform>, float>> _originZPos;
    std::vector<Ref<SceneObject>> _canvasTransforms;
};
