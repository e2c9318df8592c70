#include "puzzle/TestStage.h"
#include "puzzle/board/Block.h"
#include "puzzle/presentation/hud/InGameDimmedLayer.h"
#include "puzzle/presentation/hud/InGameUI.h"

TEST(DimmedLayer, LiftsWhatTheAxeCanHitAndPutsItBack)
{
    TestStage stage({"12R32", "21213"});
    const auto sheet = LayerManager::It().InGameUI->InGameDimmedLayer();
    const auto depth = [](int inIndex) {
        return LayerManager::It().BlockLayer->GetBlockAt(inIndex)->transform().Position().z;
    };
    const std::array before = {depth(0), depth(2)};
    sheet->ShowClickBloopDimmedLayer();
    sheet->ShowClickBloopDimmedLayer();
    EXPECT_LT(depth(0), sheet->GetDimmedLayerZPos());
    EXPECT_EQ(depth(2), before[1]) << "An axe does nothing to a rainbow.";
    sheet->Close();
    stage.Run(0.5f);
    EXPECT_EQ((std::array{depth(0), depth(2)}), before);
}
