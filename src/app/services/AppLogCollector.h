#pragma once
#include "base/Log.h"
#include "engine/Component.h"
#include <unordered_set>

/// Tells the developers of errors, each place in the code once: in their chat, and from the service build
/// through the game server, as soon as a player is logged in there.
class AppLogCollector : public Component {
public:
    static AppLogCollector& Instance();

    /// The switches are only kept: errors, assertions and exceptions are reported whatever they say.
    void Initialize(bool inEnableError, bool inEnableException, bool inEnableAssert, bool inEnableWarning,
                    bool inEnableDebug);
    bool IsEnabled(ELogType inType) const
    {
        return size_t(inType) < _logLevel.size() && _logLevel[size_t(inType)];
    }
    void EnableRemoteReport(bool inEnable);

    /// What the chat doesn't want to hear of.
    static bool IsIgnored(std::string_view inContent);
    /// False when it was reported before.
    bool RecordReport(uint32_t inReportId) { return _reportedHashes.insert(inReportId).second; }
    static void SendToSlack(std::string_view inLogType, std::string_view inContent,
                            std::string_view inStackTrace);

private:
    void OnLog(ELogType inType, std::string_view inContent, const StackTrace& inTrace);

    std::unordered_set<uint32_t> _reportedHashes;
    std::array<bool, 5> _logLevel{};
};
