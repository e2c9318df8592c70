#pragma once
#include "base/Ref.h"

class SpriteRenderer;

namespace BlockPainter {
/// Shows the picture of a kind of block. A bear gets one of its faces, by chance.
void Draw(const Ref<SpriteRenderer>& inRenderer, int inType);
inline void SetRenderer(const Ref<SpriteRenderer>& inRenderer, int inType)
{
    Draw(inRenderer, inType);
}
void DrawSpriteByName(const Ref<SpriteRenderer>& inRenderer, std::string_view inName);
/// How many pictures a kind has to choose from; 0 when it has just one.
int HasVariousImageType(int inType);
} // namespace BlockPainter
