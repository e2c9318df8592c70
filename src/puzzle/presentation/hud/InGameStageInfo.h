#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Image;
class Label;
class MRVBitmapFont;

/// The card with the number of the stage, and the moves or the time that are left.
class InGameStageInfo : public MRVBehaviour {
public:
    void Init();
    void UpdateTurn(int inCount);
    void UpdateTime(float inSeconds);

    /// Of the number that is left.
    Transform& RemainTurnTransform() const;
    Vec3 GetTurnCountPos() const { return RemainTurnTransform().Position(); }
    /// As large as this card and the goals below it together; never seen itself. Lessons cut its shape out of
    /// their dark.
    Ref<Image> MissionPanelMask() const;

    void Fields(FieldList& f) override;

private:
    /// "Stage" and its number; their middle is that of the card.
    Ref<SceneObject> _levelTextContainer;
    Ref<Label> _stage, _stageId, _stageKind;
    Ref<MRVBitmapFont> _remainTurn;
};
