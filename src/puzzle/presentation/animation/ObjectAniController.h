#pragma once
#include "puzzle/presentation/animation/BlockAniController.h"

/// For what lives on the board as a block: bushes, drones, bears, seals, popcorn. They don't lean away from
/// blasts. Their own states carry a prefix; for all other motions they move like the colours.
class ObjectAniController : public BlockAniController {
public:
    /// The picture is that of a template; without one it is in the block already.
    ObjectAniController(SceneObject& inBlock, int inType, const char* inPrefix,
                        const char* inTemplate = nullptr);

    void Animate(int inAnimationType, Callback<> onComplete = {}, Callback<> onTriggered = {}) override;
    /// A state by its whole name.
    virtual void Animate(std::string_view inName, Callback<> onComplete = {}, Callback<> onTriggered = {});
    std::string GetLabel(int inAnimationType) const;

private:
    const char* _prefix;
};
