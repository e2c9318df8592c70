#include "worldmap/banners/UIBannerBase.h"
#include "base/Log.h"
#include "engine/Template.h"
#include "server/data/statics/Statics.h"

Ref<UIBannerBase> UIBannerBase::GetUIBanner(EWorldBannerId inId)
{
    const auto object =
        Template::Instantiate(Text::Format("Prefabs/WorldMap/Banner/WorldMapBanner_{0}", int(inId)));
    return object ? object->GetComponent<UIBannerBase>() : nullptr;
}

void UIBannerBase::OnCreate()
{
    const auto* row = Statics::Instance().worldmap_banner.Find(int(BannerId));
    if (!row)
        return Log::Error(Text::Format("worldmap_banner 데이터가 없습니다. id : {0}", int(BannerId)));
    staticData = *row;
    pos = row->side == 1 ? EWorldMapBannerPos::right : EWorldMapBannerPos::left;
}

void UIBannerBase::SetSpine(Figure&, std::string_view)
{
    if (staticData)
        _resourceName = staticData->spine_resource;
}
