#pragma once
#include "foundation/GameServices.h"

/// Who plays without a messenger platform. The device's id makes him the same at every start.
GameServices::SocialUser StandaloneUser(const std::string& inDeviceId);
