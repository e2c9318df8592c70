#include "puzzle/presentation/animation/BlockPainter.h"
#include "base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/board/EBlockType.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"

void BlockPainter::Draw(const Ref<SpriteRenderer>& inRenderer, int inType)
{
    constexpr int MOODS = 3;
    if (inType == EBlockType::RANDOM)
        DrawSpriteByName(inRenderer, "block_random");
    else if (EBlockTypeUtil::IsTriggerBlock(inType))
        DrawSpriteByName(inRenderer, Text::Format("blocks_{0}_{1}", inType, Random::Int(0, MOODS)));
    else
        DrawSpriteByName(inRenderer, Text::Format("blocks_{0}", inType));
}

void BlockPainter::DrawSpriteByName(const Ref<SpriteRenderer>& inRenderer, std::string_view inName)
{
    if (inRenderer)
        inRenderer->SetSprite(InGameResourceManager::It().GetSprite(inName));
}
