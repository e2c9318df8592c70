#pragma once
#include "base/Callback.h"
#include "engine/SceneObject.h"

class BlockAnimatorV2;

/// Plays the motions of a block: knows its template and which motions it takes. This one is for the colours
/// and all that moves like them; kinds with manners of their own derive from it.
///
/// The states of a template's animator are named by the labels of the motions: "explode1". A block without a
/// template stands still, and its motions end at once.
class BlockAniController : public Tracked {
public:
    /// The picture lies under its block.
    BlockAniController(SceneObject& inBlock, int inType, std::string_view inTemplate);
    /// For a block whose template holds the picture already.
    BlockAniController(Ref<BlockAnimatorV2> inAnimator, int inType) : _type(inType), _animator(inAnimator) {}

    /// By `EBlockAnimationType`. A motion that the block doesn't take, or not now, is dropped with its
    /// callbacks.
    virtual void Animate(int inAnimationType, Callback<> onComplete = {}, Callback<> onTriggered = {});
    virtual void Clear();
    void Stop();

    void ChangeSortingLayer(std::string_view inName);
    /// None without a template.
    Ref<BlockAnimatorV2> BlockAnimator() const { return _animator; }
    /// The kind that it shows.
    int Type() const { return _type; }
    void SetType(int inType);
    /// The last one that was asked for.
    int LastAnimationType() const { return _lastAnimationType; }

protected:
    void Play(int inAnimationType, Callback<> onComplete, Callback<> onTriggered);
    void Play(std::string_view inState, Callback<> onComplete, Callback<> onTriggered);

    int _type;
    int _lastAnimationType = 0;
    /// A block that bursts plays nothing else until it is cleared.
    bool _isExplosing = false;

private:
    Ref<BlockAnimatorV2> _animator;
};

using NormalBlockAniController = BlockAniController;
