#pragma once
#include "base/Common.h"

namespace CrossPromotion {
/// "exec://3" leads to game 3; "xpromo://7" begins promotion 7, and leads to its game. Other links, and all
/// links before the promotion server has answered, lead nowhere.
void FollowLink(std::string_view inLink);
} // namespace CrossPromotion
