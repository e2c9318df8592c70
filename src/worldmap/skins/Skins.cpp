#include "worldmap/skins/Skins.h"
#include "foundation/helpers/ItemIdsData.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"

std::vector<Skins::Skin> Skins::OfGroup(std::string_view inGroupId)
{
    std::vector<Skin> skins;
    for (const auto& [id, skin] : Statics::Instance().world_structure_skin)
        if (skin.target_group_id == inGroupId)
            skins.push_back(skin);
    return skins;
}

bool Skins::IsOwned(const Skin& inSkin)
{
    const auto* owned = ServerModel::Instance().structure_skins_set.Find(inSkin.target_group_id);
    return owned && owned->HasSkin(inSkin.id);
}

bool Skins::IsWorn(const Skin& inSkin)
{
    const auto* owned = ServerModel::Instance().structure_skins_set.Find(inSkin.target_group_id);
    return owned && owned->usingSkinId() == inSkin.id;
}

int Skins::PriceOf(const Skin& inSkin)
{
    return ItemIdsData::ParseItemIDs(inSkin.price).front().item_count;
}
