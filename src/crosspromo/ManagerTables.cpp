#include "crosspromo/Manager.h"
#include "crosspromo/Util.h"

namespace CrossPromotion {
namespace {
std::string CapitalNameOf(int inAppId)
{
    const Static::App* app = Manager::GetXpromoApp(inAppId);
    return app ? Text::ToUpper(app->name) : "";
}

std::array<int, 3> NumbersOf(std::string_view inVersion)
{
    auto parts = Text::Split(inVersion, '.');
    parts.resize(3);
    return {Util::IntValue(parts[0]), Util::IntValue(parts[1]), Util::IntValue(parts[2])};
}
} // namespace

const Static::Systems* Manager::GetSystemValue(std::string_view inKey)
{
    return singleton->statics.systems.Find(inKey);
}

const Server::UserPromo* Manager::GetUserPromo(int inPromoId)
{
    const std::string* id = singleton->model.userPromoSetByXPromoID.Find(inPromoId);
    return id ? singleton->model.userPromoSet.Find(*id) : nullptr;
}

std::string Manager::GetUIText(std::string_view inKey)
{
    const Static::UiText* row = singleton->statics.ui_text.Find(inKey);
    return row ? row->text : std::string(inKey);
}

std::string Manager::GetDestAppName(int inDestAppId)
{
    return GetXpromoApp(inDestAppId) ? GetUIText("XP_APPNAME_" + CapitalNameOf(inDestAppId)) : "";
}

std::string Manager::GetXPromoContents(const std::string& inPromoId)
{
    const Xpromo* promo = GetXpromo(Util::IntValue(inPromoId));
    if (!promo)
        return "";
    const bool isDestination = promo->dest_app_id == MyAppId();
    const SpecialOffer* offer = GetUserSpecialOfferPromo(promo->id);
    const std::string amount =
        offer ? offer->RewardAmount().value_or(promo->reward_value) : promo->reward_value;
    const std::string rewardKey = Text::ToUpper(offer ? offer->reward_key : promo->reward_key);
    const std::pair<const char*, std::string> PLACES[] = {
        {"[xp_app_name]", GetDestAppName(isDestination ? promo->src_app_id : promo->dest_app_id)},
        {"[xp_reward_name]",
         GetUIText(Text::Format("XP_REWARD_NAME_{0}_{1}", CapitalNameOf(promo->src_app_id), rewardKey))},
        {"[xp_reward_value]", Util::ParseLargeIntValue(std::to_string(Util::IntValue(amount)))},
        {"[xp_rqre_value]", std::to_string(promo->rqre_value)},
        {"\\n", ""},
    };
    std::string message = GetUIText(isDestination ? promo->dest_description_2 : promo->src_description_2);
    for (const auto& [place, value] : PLACES)
        message = Text::Replace(message, place, value);
    return message;
}

std::vector<Static::XpromoOrder> Manager::GetXpromoOrderList()
{
    auto rows = singleton->statics.xpromo_order;
    std::erase_if(rows, [](auto& inRow) { return inRow.src_app_id != MyAppId(); });
    std::ranges::stable_sort(rows, {}, &Static::XpromoOrder::order);
    return rows;
}

int Manager::GetFrequency(int inTargetAppId)
{
    const auto* row = singleton->statics.app_frequency.First([=](auto& inRow) {
        return inRow.app_id == MyAppId() && inRow.target_app_id == inTargetAppId &&
               CompareVersion(inRow.version) == inRow.version_compare;
    });
    return row ? row->value : 0;
}

const Static::AppWeights* Manager::GetAppWeight(const Xpromo& inXpromo)
{
    return singleton->statics.app_weights.First([&](auto& inRow) {
        return inRow.app_id == inXpromo.dest_app_id &&
               inRow.type == Static::AppWeights::GetAppWeightType(inXpromo);
    });
}

// One that the player has begun comes before the others.
const Static::Xpromo* Manager::GetInstallPromotion(int inAppId)
{
    const auto fits = [=](const Xpromo& inPromo) {
        return inPromo.dest_app_id == inAppId && inPromo.src_app_id == MyAppId() &&
               inPromo.rqre_key == RequiredKey::install;
    };
    for (const auto& [id, record] : singleton->model.userPromoSet)
        if (const Xpromo* promo = GetXpromo(record.promo_id); promo && fits(*promo))
            return promo;
    return singleton->statics.xpromo.First(fits);
}

std::vector<const Static::Xpromo*> Manager::GetNonDailyPromotion(int inAppId)
{
    return singleton->statics.xpromo.All([=](auto& inPromo) {
        return inPromo.dest_app_id == inAppId && inPromo.src_app_id == MyAppId() && inPromo.expire_day < 1;
    });
}

Manager::Texts Manager::GetGoalStagePromotionWith(int inInstallPromoId)
{
    Texts ids;
    const Xpromo* install = GetXpromo(inInstallPromoId);
    for (const auto& [id, promo] : singleton->statics.xpromo)
        if (install && promo.rqre_key == RequiredKey::goal_stage && promo.src_app_id == install->src_app_id &&
            promo.dest_app_id == install->dest_app_id && promo.IsAvailable(TimeManager::GetUtcNow()))
            ids.push_back(std::to_string(id));
    return ids;
}

const Static::SpecialOffer* Manager::GetSpecialOfferStatic(int inPromoId)
{
    for (const SpecialOffer& offer : singleton->statics.special_offer)
        if (offer.related_xpromo_id == inPromoId && offer.IsAvailable(TimeManager::GetUtcNow()))
            return &offer;
    return nullptr;
}

const Static::SpecialOffer* Manager::GetUserSpecialOfferPromo(int inPromoId)
{
    const UserPromo* record = GetUserPromo(inPromoId);
    const RequestType type = record ? RequestType(record->type) : RequestType::None;
    if (type == RequestType::SpOffer || type == RequestType::Change_Normal_To_SpOffer)
        for (const SpecialOffer& offer : singleton->statics.special_offer)
            if (offer.related_xpromo_id == inPromoId)
                return &offer;
    return nullptr;
}

int Manager::CompareVersion(std::optional<std::string_view> inTargetVersion)
{
    if (!inTargetVersion)
        return 1;
    if (Util::IsNullOrEmpty(singleton->_clientVersion))
        return 0;
    const auto own = NumbersOf(singleton->_clientVersion), target = NumbersOf(*inTargetVersion);
    return (own > target) - (own < target);
}

bool Manager::CheckExpried(std::string_view inDateStringLocal)
{
    return !Util::IsNullOrEmpty(inDateStringLocal) &&
           DateTime::Parse(inDateStringLocal).value_or(DateTime()) < TimeManager::GetServerLocalNow();
}
} // namespace CrossPromotion
