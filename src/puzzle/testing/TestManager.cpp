/*
 * Keeps the developers' test switches in one instance that lives as long as the program. A tap on
 * the panel flips the automatic player or steps through the test pictures, and the blocks and the
 * panel's text follow at once. The static functions hand out new vectors for a built-in board,
 * which the caller may change freely.
 */
#include "puzzle/testing/TestManager.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/EDirection.h"
#include "puzzle/cells/IndexUtil.h"
#include "puzzle/level/BuiltInBoard.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/testing/AutoPlayManager.h"
#include "puzzle/testing/InGameTestModeUI.h"

TestManager& TestManager::It()
{
    static TestManager manager;
    return manager;
}

void TestManager::OnTestButtonTouched()
{
    AutoPlayManager& player = AutoPlayManager::It();
    if (player.IsOn())
        player.Stop();
    else
        player.Play();
}

void TestManager::ChangeImageType()
{
    if (!std::exchange(_testBlockSheetLoaded, true))
        InGameResourceManager::It().LoadImages("TexturePack/Ingame/block_sheet_test");
    // The step comes before the drawing, so the first tap shows set 1 as B. With five sets the
    // letters run B, C, D, E, A and then B again.
    _imageType = (_imageType + 1) % TEST_IMAGE_COUNT;
    for (int index = 0; index < CELL_COUNT; ++index)
        if (const auto block = LayerManager::It().BlockLayer->GetBlockAt(index);
            block && EBlockTypeUtil::IsNormalBlock(block->Type))
            block->Draw();
    if (const auto panel = LayerManager::It().InGameUI->TestModeUI())
        panel->SetTestText(std::string(1, char('A' + _imageType)));
}

std::vector<int> TestManager::GetTestBlockArray()
{
    return {std::begin(TEST_BLOCKS), std::end(TEST_BLOCKS)};
}

std::vector<int> TestManager::GetTestBoardArray()
{
    return {std::begin(TEST_BOARD), std::end(TEST_BOARD)};
}

std::vector<int> TestManager::GetTestGravityArray()
{
    return std::vector<int>(CELL_COUNT, EDirection::BOTTOM);
}

std::vector<int> TestManager::GetFloatingObjectArray()
{
    return std::vector<int>(CELL_COUNT, 0);
}
