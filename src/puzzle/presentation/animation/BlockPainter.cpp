#include "puzzle/presentation/animation/BlockPainter.h"
#include "puzzle/board/NotBuiltYet.h"

void BlockPainter::Draw(const Ref<SpriteRenderer>& inRenderer, int inType)
{
    NotBuiltYet();
}

void BlockPainter::DrawSpriteByName(const Ref<SpriteRenderer>& inRenderer, std::string_view inName)
{
    NotBuiltYet();
}
