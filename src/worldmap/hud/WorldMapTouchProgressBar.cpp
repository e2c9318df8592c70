#include "worldmap/hud/WorldMapTouchProgressBar.h"

COMPONENT(WorldMapTouchProgressBar);

void WorldMapTouchProgressBar::SetRatio(float inRatio)
{
    sceneObject().SetActive(inRatio > 0);
    for (size_t i = 0; i < _parts.size(); ++i)
        _parts[i]->SetActive(i < std::ceil(_parts.size() * inRatio));
}
