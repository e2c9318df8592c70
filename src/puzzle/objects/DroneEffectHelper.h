#pragma once
#include "engine/draw/SpriteRenderer.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class BlockAniController;

/// Shows a part of its sprite, clockwise from the top.
class DroneGauge : public SpriteRenderer {
public:
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float inAmount) { _fillAmount = inAmount; }

protected:
    void Draw(Painter& inPainter) override;

private:
    float _fillAmount = 0;
};

/// What a drone shows: the colour that it wants, how much of it it has, and what it carries off.
class DroneEffectHelper : public MRVBehaviour {
public:
    static constexpr float TIME_TO_FILL_GAUGE = 0.5f, DRONE_ITEM_SIZE = 35;

    void Init(BlockAniController& inAniController, int inType);
    void Clear();
    /// Calls back with whether it is full, unless another value follows before the gauge is there.
    void UpdateGauge(float inValue, Callback<bool> inCallback);
    void SetItem(int inBlockType);

    void Fields(FieldList& f) override;

private:
    Ref<SpriteRenderer> _bodyRenderer, _wantedRenderer, _dropItemRenderer;
    Ref<DroneGauge> _gaugeImage;
    Ref<BlockAniController> _aniController;
};
