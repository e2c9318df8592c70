#pragma once
#include "foundation/native/MorvaneNativeExtension.h"

namespace NetworkHelper {
/// Whether it is worth while to ask a server. Never before the game has found its native side.
inline bool IsOnline()
{
    return MorvaneNativeExtension::Instance().GetNetworkStatus() != ENetworkType::NOT_CONNECTED;
}
} // namespace NetworkHelper
