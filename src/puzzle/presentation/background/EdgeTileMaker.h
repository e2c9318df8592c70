#pragma once
#include "puzzle/presentation/background/InGameBGPainter.h"

/// Lays turf around the board and into its holes. Each cell of turf has four quarters; what a quarter shows
/// follows from the three cells that it touches.
class EdgeTileMaker {
public:
    /// In place of the turf that lies there.
    void Init(InGameBGPainter& inPainter);
    void Clear();

private:
    void AddGrass(int inRow, int inColumn);
    void AddQuarter(int inRow, int inColumn, int inRight, int inDown);
    void AddDeco(Vec2 inCentre);
    InGameBGPainter::Sprite& Add(std::string_view inName, int inDepth, Vec2 inCentre);

    Ref<InGameBGPainter> _painter;
    std::vector<InGameBGPainter::Sprite*> _sprites;
};
