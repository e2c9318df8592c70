#pragma once
#include "foundation/native/MorvanePlugin.h"
#include <map>

/// What a desktop has of a phone's own services. It tells its facts and has a clipboard; notifications are
/// kept, and never shown.
class DesktopPlugin : public MorvanePluginForEditor {
public:
    void request(const MrvNativeCall& inCall) override;

    /// What a store and a link would have told a phone.
    std::string installReferrer, appParams;
    /// Those that are booked, by id, as the game has described them: "time", "title", "message".
    std::map<int, Json> notifications;
};

namespace Desktop {
/// Before the title: gives the game that plugin, a push service with a made-up token, and an attribution
/// service that writes into the log.
DesktopPlugin& Install();
} // namespace Desktop
