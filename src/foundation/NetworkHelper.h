#pragma once
#include "engine/Device.h"

namespace NetworkHelper {
/// Whether it is worth while to ask a server.
inline bool IsOnline()
{
    return Device::Network() != Device::ENetwork::NONE;
}
} // namespace NetworkHelper
