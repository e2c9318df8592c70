#pragma once
#include "puzzle/presentation/background/EdgeTileMaker.h"

/// Lays out the ground of a stage: the land and what stands at its left side, the floor of the board, and the
/// turf around it.
class InGameBGController : public MRVBehaviour {
public:
    void Init();
    /// How far the picture at the side stands from its anchor, by the episode and the shape of the screen.
    static int GetLeftImagePos();

protected:
    void OnUpdate() override;

private:
    InGameBGPainter::Sprite& Lay(std::string_view inName, int inDepth);
    void LayLand();
    void InitTiles();
    void CreateSideGradientLayer();

    InGameBGPainter& Painter() { return *GetComponent<InGameBGPainter>(); }

    EdgeTileMaker _edgeTileMaker;
    std::vector<InGameBGPainter::Sprite*> _sprites, _land;
    /// Half of what the camera saw when the land was laid.
    Vec2 _view;
};
