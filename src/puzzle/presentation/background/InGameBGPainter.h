#pragma once
#include "engine/draw/Mesh.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include <list>

class InGameBGSpriteImporter;

/// Draws the ground that the board lies on: hundreds of small, still pictures, in one step for each of the
/// episode's two sheets. Those of "boardTile" lie over those of "background".
///
///     painter.GetSprite("board_tile", 1).pos = Coordinate::ToBlockPosition(index);
class InGameBGPainter : public MRVBehaviour {
public:
    /// A picture on the ground. Who asked for it places it in the same frame.
    struct Sprite {
        Asset<::Sprite> picture;
        int depth;
        /// Of its centre.
        Vec2 pos;
        /// Below 0 mirrors it.
        Vec2 scale{1, 1};
        /// Added to `pos`.
        Vec2 offset;
        /// Degrees, clockwise.
        float rotation = 0;
        Color color32;
        /// How much of the picture, from its left and from below, is stretched over the whole piece.
        float progress_left = 1, progress_up = 1;
        /// Off, it keeps its place in the order.
        bool enable = true;
    };

    void Init();

    /// Within a sheet the greater depth lies on top, and the older one of two that are equal.
    Sprite& GetSprite(std::string_view inName, int inDepth);
    /// Takes them off the ground, and empties the list.
    void ReturnToPool(std::vector<Sprite*>& ioSprites);

protected:
    void OnLateUpdate() override;

private:
    struct Layer {
        Ref<InGameBGSpriteImporter> importer;
        Asset<Mesh> mesh;
        /// In the order of drawing.
        std::list<Sprite> sprites;
    };
    static void UpdateMesh(Layer& ioLayer);

    std::vector<Layer> _layers;
    bool _isChanged = false;
};
