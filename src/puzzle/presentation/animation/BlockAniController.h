#pragma once
#include "base/Callback.h"
#include "engine/SceneObject.h"

class BlockAnimatorV2;

/// Plays the motions of one kind of block: knows its template and which motions it takes. Derived classes say
/// so.
class BlockAniController : public Tracked {
public:
    /// The picture lies under its block. Without a template the block plays nothing.
    BlockAniController(SceneObject& inBlock, int inType, std::string_view inTemplate);

    /// By `EBlockAnimationType`. A motion that the block doesn't take, or not now, is dropped with its
    /// callbacks.
    virtual void Animate(int inAnimationType, Callback<> onComplete = {}, Callback<> onTriggered = {}) = 0;
    /// A block that bursts plays nothing else until then.
    virtual void Clear();
    void Stop();

    void ChangeSortingLayer(std::string_view inName);
    /// None without a template.
    Ref<BlockAnimatorV2> BlockAnimator() const { return _animator; }
    int LastAnimationType() const { return _lastAnimationType; }

protected:
    Ref<BlockAnimatorV2> _animator;
    const int _type;
    int _lastAnimationType = 0;
    bool _isExplosing = false;
};
