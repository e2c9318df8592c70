/*
 * Decides from a row's own columns whether it applies now and how it is classed. The availability
 * checks share Runs, which wants the date window and the version check to hold together.
 */
#include "crosspromo/data/Rows.h"
#include "crosspromo/Manager.h"
#include "engine/Device.h"

namespace CrossPromotion::Static {
namespace {
constexpr bool IS_IOS = Device::PLATFORM == Device::EPlatform::IOS;

/// Dates that can't be read open no window.
template <class Row> bool Runs(const Row& inRow, DateTime inNow)
{
    const auto started = DateTime::Parse(inRow.started), ended = DateTime::Parse(inRow.ended);
    // The result of the comparison must equal the row's chk column exactly; the platform picks
    // which pair of columns is read.
    return started && ended && *started <= inNow && inNow <= *ended &&
           (IS_IOS ? Manager::CompareVersion(inRow.ios_c_ver) == inRow.ios_chk
                   : Manager::CompareVersion(inRow.google_c_ver) == inRow.google_chk);
}
} // namespace

bool Xpromo::IsAvailable(DateTime inNow) const
{
    return !IS_IOS && Runs(*this, inNow);
}

bool Xpromo::IsAvailableWithIOS(DateTime inNow) const
{
    return Runs(*this, inNow);
}

std::string_view AppWeights::GetAppWeightType(const Xpromo& inXp)
{
    if (inXp.rqre_key == RequiredKey::install)
        return "install";
    // A play_count promotion is "tutorial" with expire_day 0 and "daily" with 7; goal_stage is
    // "tutorial" whatever its expire_day.
    return inXp.rqre_key == RequiredKey::goal_stage || inXp.expire_day == 0 ? "tutorial" : "daily";
}

bool SpecialOffer::IsAvailable(DateTime inNow) const
{
    return !IS_IOS && Runs(*this, inNow);
}

std::optional<std::string> SpecialOffer::RewardAmount() const
{
    const auto parts = Text::Split(reward_item_ids, ':');
    // "1:0" has two parts and gives nothing.
    return parts.size() < 3 ? std::nullopt : std::optional(parts[2]);
}
} // namespace CrossPromotion::Static
