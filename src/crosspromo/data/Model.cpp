/*
 * Keeps the player's promotion records and derives two lookups from them: the unexpired record by
 * promotion, and the summed weight by game. Parse first merges an answer into the records and then
 * builds both lookups from the whole set, using the server's clock and the tables behind Manager.
 */
#include "crosspromo/data/Model.h"
#include "crosspromo/Manager.h"
#include "crosspromo/Util.h"
#include "engine/Device.h"

namespace CrossPromotion::Server {
void UserPromo::Fields(FieldList& f)
{
    f("id", id)("platform_id", platform_id)("promo_id", promo_id)("val", val)("type", type)("status", status);
    f("dest_app_result", dest_app_result)("expired", expired)("created", created)("modified", modified);
    f("added", added)("valueChanged", valueChanged);
}

bool UserPromo::IsExpired(DateTime inNow) const
{
    if (Device::PLATFORM == Device::EPlatform::IOS || Util::IsNullOrEmpty(expired))
        return false;
    // Both ends still count as valid, and a time before the creation counts as expired too.
    const auto from = DateTime::Parse(created), to = DateTime::Parse(expired);
    return !from || !to || inNow < *from || *to < inNow;
}

bool Model::Parse(const Json& inXpromoSet)
{
    if (!inXpromoSet.Has("user_promo_set"))
        return true;
    for (const auto& [id, record] : inXpromoSet["user_promo_set"].Members())
        userPromoSet[id] = FromJson<UserPromo>(record);

    // Starting from empty keeps a record's weight from being added again with the next answer.
    userPromoSetByXPromoID.clear();
    userPromoAppWeightByAppId.clear();
    for (const auto& [id, record] : userPromoSet) {
        // When two unexpired records share a promo_id, the later one in the map's order wins.
        if (!record.IsExpired(TimeManager::GetServerLocalNow()))
            userPromoSetByXPromoID[record.promo_id] = id;
        const Static::Xpromo* promo = Manager::GetXpromo(record.promo_id);
        // Expiry plays no part here: a completed record goes on counting after its end.
        if (!record.IsCompleted() || record.IsPreventDuplicationPromo() || !promo ||
            promo->dest_app_id == Manager::MyAppId())
            continue;
        if (const auto* row = Manager::GetAppWeight(*promo); row && row->weight != 0)
            userPromoAppWeightByAppId[promo->dest_app_id] += row->weight;
    }
    return true;
}
} // namespace CrossPromotion::Server
