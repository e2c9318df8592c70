#include "base/Log.h"
#include "base/Random.h"
#include "crosspromo/Manager.h"
#include "crosspromo/Util.h"
#include "engine/Device.h"

namespace CrossPromotion {
namespace {
constexpr bool IS_IOS = Device::PLATFORM == Device::EPlatform::IOS;
/// In place of a game, or of a promotion.
constexpr int NONE = -1;

bool IsCompleted(int inPromoId)
{
    const auto* record = Manager::GetUserPromo(inPromoId);
    return record && record->IsCompleted();
}

bool IsInTheStore(int inAppId)
{
    const Static::App* app = Manager::GetXpromoApp(inAppId);
    return app &&
           !Util::IsNullOrEmpty(IS_IOS ? app->apple_url : Manager::GetMarketUrl_AOS(inAppId).value_or(""));
}

/// The wanted game if it may be shown at all; for NONE one drawn by frequency.
int ChooseTarget(int inWanted)
{
    const auto rows = Manager::singleton->statics.app_frequency.All([](auto& inRow) {
        return inRow.app_id == Manager::MyAppId() &&
               Manager::CompareVersion(inRow.version) == inRow.version_compare &&
               (inRow.target_app_id == NONE || IsInTheStore(inRow.target_app_id));
    });
    int total = 0, ofWanted = 0;
    for (const auto* row : rows) {
        total += row->value;
        ofWanted = row->target_app_id == inWanted ? row->value : ofWanted;
    }
    if (inWanted != NONE)
        return ofWanted == 0 ? NONE : inWanted;
    int drawn = Random::Int(0, total);
    for (const auto* row : rows)
        if ((drawn -= row->value) < 0)
            return row->target_app_id;
    return NONE;
}

/// That of the offer, else that of the promotion, else that of the game.
std::string PictureOf(const BannerInfo& inBanner)
{
    const Statics& statics = Manager::singleton->statics;
    const auto* own = statics.banner.First([&](auto& inRow) {
        return inRow.promo_id == inBanner.promo_id && inRow.position == inBanner.position &&
               inRow.sp_offer_id == 0;
    });
    std::string url = own && Device::PLATFORM == Device::EPlatform::ANDROID ? own->url : "";
    if (const auto* offer = Manager::GetValidSpecialOffer();
        offer && offer->related_xpromo_id == inBanner.promo_id)
        for (const auto& [id, row] : statics.banner)
            if (row.sp_offer_id == offer->id && row.position == inBanner.position)
                url = row.url;
    if (Util::IsNullOrEmpty(url) && inBanner.position != BannerInfo::NONE)
        for (const auto& [id, row] : statics.app_frequency)
            if (row.app_id == Manager::MyAppId() && row.target_app_id == inBanner.app_id)
                url = inBanner.position == BannerInfo::SHOP ? row.banner_1 : row.banner_2;
    return url;
}
} // namespace

// The promotions of a game open one after the other: first its installation, then what is done once, then
// what is done every day.
bool Manager::IsAvailableXPromotion(int inXpromoId)
{
    const Xpromo* promo = GetXpromo(inXpromoId);
    if (!promo || promo->src_app_id != MyAppId() || !promo->IsAvailable(TimeManager::GetUtcNow()) ||
        IsCompleted(inXpromoId))
        return false;
    if (promo->rqre_key == RequiredKey::install)
        return true;
    if (promo->expire_day == 0) {
        const Xpromo* install = GetInstallPromotion(promo->dest_app_id);
        return install && IsCompleted(install->id);
    }
    return std::ranges::all_of(GetNonDailyPromotion(promo->dest_app_id), IsCompleted, &Xpromo::id);
}

bool Manager::IsSpecialOfferEnabled()
{
    const Static::App* app = GetXpromoApp(MyAppId());
    return !IS_IOS && app && app->special_offer_enabled == 1;
}

const Static::SpecialOffer* Manager::GetValidSpecialOffer()
{
    if (!IsSpecialOfferEnabled())
        return nullptr;
    for (const SpecialOffer& offer : singleton->statics.special_offer) {
        const UserPromo* record = GetUserPromo(offer.related_xpromo_id);
        if (offer.src_app_id == MyAppId() && offer.IsAvailable(TimeManager::GetUtcNow()) &&
            (offer.related_xpromo_id < 1 || IsAvailableXPromotion(offer.related_xpromo_id)) &&
            (offer.condition_type != SpecialOffer::UP_TO_STAGE ||
             offer.condition_value >= singleton->_currentStage) &&
            (offer.condition_type != SpecialOffer::PROMO_COMPLETED || IsCompleted(offer.condition_value)) &&
            !(record && record->IsConfirmed()))
            return &offer;
    }
    return nullptr;
}

std::optional<BannerInfo> Manager::GetXPromotionBannerInfo(BannerInfo::Position inPosition, int inTargetAppId)
{
    const int target = ChooseTarget(inTargetAppId);
    const Static::App* app = target == NONE ? nullptr : GetXpromoApp(target);
    if (!app)
        return std::nullopt;
    BannerInfo banner{.position = inPosition,
                      .promo_id = singleton->ChoosePromotion(target),
                      .app_id = target,
                      .app_name = app->name};
    banner.banner_img_url = PictureOf(banner);
    return banner;
}

// Takes the first requirement of which the player has completed no promotion: one that he has begun, or else
// any.
int Manager::ChoosePromotion(int inTargetAppId)
{
    const auto isOffered = [now = TimeManager::GetUtcNow()](const Xpromo& inPromo) {
        return inPromo.src_app_id == MyAppId() && inPromo.IsAvailable(now);
    };
    if (!_xpromoTargetDic) {
        _xpromoTargetDic.emplace();
        for (const Xpromo* promo : statics.xpromo.All(isOffered))
            (*_xpromoTargetDic)[promo->dest_app_id][promo->rqre_key].push_back(promo->id);
    }
    int chosen = NONE;
    for (const std::string_view requirement : RequiredKey::ALL) {
        bool hasCompleted = false, hasBegun = false;
        for (const auto& [id, record] : model.userPromoSet) {
            const Xpromo* promo = GetXpromo(record.promo_id);
            if (!promo || !isOffered(*promo) || promo->dest_app_id != inTargetAppId ||
                promo->rqre_key != requirement || (promo->expire_day >= 1 && CheckExpried(record.expired)))
                continue;
            hasCompleted |= record.IsCompleted();
            if (record.IsRunning()) {
                hasBegun = true;
                chosen = promo->id;
                break;
            }
        }
        if (hasCompleted)
            continue;
        if (hasBegun)
            break;
        if (const auto* ids = (*_xpromoTargetDic)[inTargetAppId].Find(requirement))
            return (*ids)[Random::Int(0, int(ids->size()))];
    }
    return chosen;
}

std::vector<Static::Xpromo> Manager::GetValidCrossPromotionInfoList(int inSpOfferXPromoId)
{
    const Xpromo* offered = GetXpromo(inSpOfferXPromoId);
    std::vector<Xpromo> list, placeholders;
    for (const Static::XpromoOrder& row : GetXpromoOrderList()) {
        const auto banner = GetFrequency(row.dest_app_id) == 0
                                ? std::nullopt
                                : GetXPromotionBannerInfo(BannerInfo::SHOP, row.dest_app_id);
        if (!banner || (offered && offered->dest_app_id == banner->app_id))
            continue;
        if (!row.xpromo_id_order.empty() &&
            std::ranges::count(Text::Split(row.xpromo_id_order, ','), banner->promo_id, Util::IntValue) > 0) {
            if (const Xpromo* promo = GetXpromo(banner->promo_id))
                list.push_back(*promo);
        } else if (const auto placeholder = GetEmptyPromotion(banner->app_id))
            placeholders.push_back(*placeholder);
        else
            Log::Error("bannerInfo.app_id " + std::to_string(banner->app_id));
    }
    list.insert(list.end(), placeholders.begin(), placeholders.end());
    return list;
}

std::optional<Static::Xpromo> Manager::GetEmptyPromotion(int inTargetAppId, BannerInfo::Position)
{
    const Xpromo* first = singleton->statics.xpromo.First([=](auto& inPromo) {
        return inPromo.src_app_id == MyAppId() && inPromo.dest_app_id == inTargetAppId;
    });
    if (!first)
        return std::nullopt;
    Xpromo empty = *first;
    empty.id = empty.google_chk = empty.ios_chk = 0;
    empty.started = empty.ended = DateTime().ToText();
    empty.google_c_ver = empty.ios_c_ver = "";
    return empty;
}

std::vector<int> Manager::GetRecommendXPromoApps()
{
    const auto weightOf = [](int inAppId) {
        const float* weight = singleton->model.userPromoAppWeightByAppId.Find(inAppId);
        return weight ? *weight : 0;
    };
    std::vector<int> apps;
    for (const Static::XpromoOrder& row : GetXpromoOrderList())
        if (weightOf(row.dest_app_id) > 0)
            apps.push_back(row.dest_app_id);
    std::ranges::stable_sort(apps, std::greater(), weightOf);
    return apps;
}
} // namespace CrossPromotion
