#pragma once
#include "engine/draw/Sprite.h"
#include "foundation/lifetimes/MRVBehaviour.h"

/// One of the two sheets of an episode's ground, beside the `MeshRenderer` that shows it.
class InGameBGSpriteImporter : public MRVBehaviour {
public:
    /// A sprite that is laid larger or smaller than it was drawn.
    struct SpriteInfo {
        std::string name;
        float scale_x = 1, scale_y = 1;
        void Fields(FieldList& f) { f("name", name)("scale_x", scale_x)("scale_y", scale_y); }
    };

    void InitData(int inEpisodeId);
    /// "background" for type 1, "boardTile" for type 0.
    const char* GetFileNameByType() const;
    /// None when the sheet lacks it.
    Asset<Sprite> GetSprite(std::string_view inName) const;
    Vec2 GetScale(std::string_view inName) const;
    const std::vector<Asset<Sprite>>& Sprites() const { return _sprites; }

    /// For who lists the sprites: by name, upwards and downwards in turn, and the sign for the last of the
    /// two.
    void Sort();
    const char* GetSortSymbol() const;

    void Fields(FieldList& f) override { f("type", _type)("scales", m_SpriteInfoList); }

private:
    int _type = 0;
    std::vector<SpriteInfo> m_SpriteInfoList;
    std::vector<Asset<Sprite>> _sprites;
    std::optional<bool> _isAscending;
};
