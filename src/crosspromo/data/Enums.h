#pragma once
#include "base/Common.h"

namespace CrossPromotion {
/// What the player has done in this game.
enum class Type { INSTALL, STAGE_CLEAR, STAGE_PLAY };
/// What a promotion asks for, in the order of `Type`.
namespace RequiredKey {
constexpr std::string_view install = "install", goal_stage = "goal_stage", play_count = "play_count";
constexpr int MAX = 3;
constexpr std::string_view ALL[MAX] = {install, goal_stage, play_count};
} // namespace RequiredKey

enum class RequestType { None, Normal, Badge, SpOffer, Change_Normal_To_SpOffer };
enum class DEPLOY { DEV, STAGE, SERVICE };
enum class ANDROID_MARKET { GOOGLE, ONE_STORE };

namespace Server {
/// Where the player has found a promotion.
enum class Path {
    Banner_Shop = 1,
    TreasurePopup_Normal,
    Notice,
    Banner_Quit,
    TreasurePopup_SpecialOffer,
    Auto,
    ETC = 9
};
} // namespace Server

/// What stands for another game on a banner.
struct BannerInfo {
    enum Position { NONE, SHOP, POPUP_QUIT };
    Position position = NONE;
    /// -1 when the game has no promotion for this player.
    int promo_id = 0;
    int app_id = 0;
    std::string banner_img_url, app_name;
};
} // namespace CrossPromotion
