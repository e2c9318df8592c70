/*
 * Turns a kind of block into the name of a sprite and shows it on a renderer; a missing renderer
 * is passed over. Draw picks the name, and DrawSpriteByName fetches the sprite and sets it.
 */
#include "puzzle/presentation/animation/BlockPainter.h"
#include "base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/items/cleaner/CleanerKind.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "puzzle/testing/TestManager.h"

void BlockPainter::Draw(const Ref<SpriteRenderer>& inRenderer, int inType)
{
    if (!inRenderer)
        return;
    // In the image test the colours take the tester's picture number instead, as in blocks_2_1 for
    // type 2 and picture 1.
    if (const TestManager& test = TestManager::It();
        test.IsBlockImageTest() && EBlockTypeUtil::IsNormalBlock(inType))
        return DrawSpriteByName(inRenderer, Text::Format("blocks_{0}_{1}", inType, test.TestImageId()));
    const int moods = HasVariousImageType(inType);
    // The two kinds with names of their own are asked first. For the rest, type 7 gives blocks_7,
    // or blocks_7_2 if it has several pictures and 2 is drawn.
    DrawSpriteByName(inRenderer, inType == EBlockType::RANDOM            ? "block_random"
                                 : inType == EBlockType::SPECIAL_CLEANER ? CleanerKind::Current().block
                                 : moods ? Text::Format("blocks_{0}_{1}", inType, Random::Int(0, moods))
                                         : Text::Format("blocks_{0}", inType));
    inRenderer->SetEnabled(true);
}

int BlockPainter::HasVariousImageType(int inType)
{
    return EBlockTypeUtil::IsTriggerBlock(inType) ? 3 : 0;
}

void BlockPainter::DrawSpriteByName(const Ref<SpriteRenderer>& inRenderer, std::string_view inName)
{
    if (inRenderer)
        inRenderer->SetSprite(InGameResourceManager::It().GetSprite(inName));
}
