#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Sprite;
class SpriteRenderer;

/// Where the bank of a channel reaches into the corner of a cell.
class WaterEdge : public MRVBehaviour {
public:
    enum class EType { GULLY = 0, WATER = 1, SEA = 2 };
    static const char* GetSpriteName(EType inType);

    void Init(std::string_view inSpriteName);
    void DisplayOpenAnimation(std::string_view inSpriteName);
    void DisplayLoopAnimation();
    void DisplayCloseAnimation();

    void Fields(FieldList& f) override;

private:
    Ref<SpriteRenderer> _renderer;
};
