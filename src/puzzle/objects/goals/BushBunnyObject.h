#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class AnimationObject;
class SpriteRenderer;

enum class EBushBunnyStatus { APPEARING, IDLE, HIDING, ESCAPE, SETTLE, CAPTURED };

/// A bunny. It shows only in the thinnest bush, and runs from there after a move; while it runs or hides its
/// object is inactive.
class BushBunnyObject : public MRVBehaviour {
public:
    /// The bush that it is in, also on its way.
    int Index = -1;
    /// The bush that it runs to next, or -1.
    int NextIndexToHide = -1;
    EBushBunnyStatus Status = EBushBunnyStatus::IDLE;

    void Init(int inIndex);
    /// Its bush has become thin.
    void Appear();
    void SetIdle1Status();
    /// It fidgets.
    void AnimateIdle2();

    // ---- Running

    /// To a bush nearby that the move doesn't take, unless it has only come out with this move.
    void HideAndEscape(const std::vector<int>& inRemovingIndice);
    void EscapeTo(int inIndex);
    /// Into that bush, unseen.
    void PlaceAt(int inIndex);
    bool MoveMore() const { return !_wayToHide.empty(); }
    void KeepEscaping();
    void Settle();

    /// Counts for the goal, leaps to the panel, and goes back to its pool.
    void OnCatched();

    void Animate(std::string_view inStateName, Callback<> onComplete = {}, Callback<> onTriggered = {});
    void Fields(FieldList& f) override;

private:
    bool IsCaptured() const { return Status == EBushBunnyStatus::CAPTURED; }
    void TakeNextIndex();
    void FlyToMissionUI();
    void OnMovedToUI();

    Ref<AnimationObject> _animationHandler;
    /// The leaves in front of it.
    Ref<SpriteRenderer> _bunnyMask;
    /// The move in which it last came out.
    int _appearedTurn = -1;
    std::vector<int> _wayToHide;
};
