#include "worldmap/ground/TileObject.h"
#include "foundation/iso/IsoTransform.h"
#include "foundation/settings/GameConfig.h"
#include "worldmap/ground/TileSetObject.h"

COMPONENT(TileObject);

void TileObject::Init(EWorldObjectType inType, std::string inId)
{
    _type = inType;
    _id = std::move(inId);
}

Ref<IsoTransform> TileObject::isoTransform() const
{
    return GetComponent<IsoTransform>();
}

void TileObject::SetSprite(std::string_view inPath)
{
    if (inPath.empty())
        _image->SetSprite(nullptr);
    else if (const auto sprite = FindTileSprite(inPath))
        SetSprite(sprite);
}

void TileObject::SetSprite(Asset<Sprite> inSprite)
{
    _image->SetSortingOrder(GameConfig::WORLD_LAYER_TILE);
    _image->SetSprite(std::move(inSprite));
}

Ref<SpriteRenderer> TileObject::Image() const
{
    return GameConfig::EVENT_EDITOR ? _image : nullptr;
}

void TileObject::SetActive(bool inIsActive)
{
    if (_image)
        _image->SetEnabled(inIsActive);
    if (const auto place = isoTransform())
        place->SetEnabled(inIsActive);
}
