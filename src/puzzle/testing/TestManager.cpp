#include "puzzle/testing/TestManager.h"
#include "puzzle/board/Block.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "puzzle/presentation/hud/InGameUI.h"
#include "puzzle/testing/AutoPlayManager.h"
#include "puzzle/testing/InGameTestModeUI.h"

namespace {
/// The board that stands where the game starts without a level, for trying things out. Its blocks also lie
/// under the holes; blocks fall down everywhere.
constexpr int TEST_BLOCKS[] = {
    0, 0, 5, 3, 5, 2, 5, 4, 4, 0, 0, //
    0, 1, 4, 5, 3, 1, 1, 3, 4, 4, 0, //
    3, 2, 4, 5, 3, 4, 5, 2, 3, 3, 4, //
    5, 1, 5, 1, 4, 4, 2, 4, 2, 5, 2, //
    2, 3, 2, 5, 1, 2, 2, 3, 3, 1, 4, //
    4, 4, 3, 4, 5, 2, 4, 3, 5, 2, 4, //
    3, 3, 5, 2, 2, 3, 5, 2, 2, 3, 1, //
    0, 1, 3, 1, 3, 2, 4, 2, 3, 1, 0, //
    0, 0, 1, 2, 5, 1, 5, 3, 3, 0, 0, //
};
constexpr int TEST_BOARD[] = {
    0, 0, 1, 1, 1, 1, 1, 1, 1, 0, 0, //
    0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0, //
    1, 1, 1, 1, 1, 1, 1, 1, 0, 1, 1, //
    1, 1, 1, 1, 0, 1, 1, 1, 1, 1, 1, //
    1, 1, 1, 1, 0, 0, 1, 1, 1, 1, 1, //
    1, 1, 0, 0, 1, 1, 1, 0, 0, 1, 1, //
    1, 1, 0, 1, 1, 1, 1, 0, 0, 1, 1, //
    0, 1, 1, 1, 1, 1, 1, 1, 1, 1, 0, //
    0, 0, 1, 1, 1, 1, 1, 1, 1, 0, 0, //
};
} // namespace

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
