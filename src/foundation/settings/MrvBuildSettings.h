#pragma once
#include "base/Fields.h"

/// What kind of build this is, and by which versions it calls itself: "BuildSettings" in the package. A build
/// without it is a `DEV` build without versions.
class MrvBuildSettings {
public:
    enum DEPLOY { DEV, DEV_STABLE, STAGE, SERVICE };

    static DEPLOY Deploy() { return Instance().deploy; }
    static bool IsDev() { return Deploy() == DEV || Deploy() == DEV_STABLE; }
    static bool IsStage() { return Deploy() == STAGE; }
    static bool IsService() { return Deploy() == SERVICE; }
    /// No store that we sell through reviews a build in a mode of its own.
    static bool IsIosReveiw() { return false; }
    /// "DEV_STABLE"
    static std::string DEPLOY_LEVEL();
    /// The same with "DEV" for both developer builds: what tables and product ids go by.
    static std::string REFINED_DEPLOY_LEVEL() { return IsDev() ? "DEV" : DEPLOY_LEVEL(); }
    static const std::string& CLIENT_VERSION();
    static int MARKET_VERSION();
    /// Where notices for the developers are posted; "" for nowhere.
    static const std::string& SLACK_CHANNEL_URL() { return Instance().slackChannel; }
    static const std::string& BUILD_TIME() { return Instance().build_time; }
    static const std::string& BUILD_MACHINE() { return Instance().build_machine; }

    /// Read at the first call, and kept.
    static MrvBuildSettings& Instance();
    void Fields(FieldList& f);

    DEPLOY deploy = DEV;
    std::string dev_clientVersion, stage_clientVersion, service_clientVersion;
    int dev_marketVersion = 0, stage_marketVersion = 0, service_marketVersion = 0;
    std::string slackChannel, build_time, build_machine;
    /// What the game enciphers its texts with, and what the story's scripts were enciphered with. Never
    /// logged.
    std::string aes_key, script_key;
    /// The same for three files on the device: the player's friends, his local data, and the missions that
    /// he has just done. Another key makes the old files unreadable.
    std::string friend_set_key, local_data_key, mission_progress_key;
    /// The same for the file in which the stage tester keeps its user id.
    std::string tester_file_key;
    /// By which the messenger knows the game.
    std::string kakao_app_id, kakao_app_secret;

    /// For build tools.
    void ChangeClientVersionAndMarketVersion(const std::string& inClientVersion, int inMarketVersion);
    /// Logs, for each native plugin of the build, what its manifest asks for and the app's own manifest
    /// lacks. Each argument holds one kind of the app's entries. Throws when the build's configuration is at
    /// fault.
    using Entries = std::vector<std::string>;
    static void CheckLibsAndroidManifest(const Entries& inUsesPermissions, const Entries& inPermissions,
                                         const Entries& inUserFeatures, const Entries& inApp);
    static inline std::string BUILD_EXTENSIONS_DIR = "/usr/local/lib";
};

/// The store that the build sells through: "PaymentSettings" in the package.
class MrvPaymentSettings {
public:
    enum ANDROID_MARKET { GOOGLE, ONE_STORE };

    static ANDROID_MARKET AndroidMarket() { return Instance().market; }
    static bool IS_DEBUG() { return Instance().isDebugMode; }

    static MrvPaymentSettings& Instance();
    void Fields(FieldList& f);

    ANDROID_MARKET market = GOOGLE;
    bool isDebugMode = false;
};

template <> struct EnumNames<MrvBuildSettings::DEPLOY> {
    static constexpr std::pair<std::string_view, MrvBuildSettings::DEPLOY> NAMES[] = {
        {"DEV", MrvBuildSettings::DEV},
        {"DEV_STABLE", MrvBuildSettings::DEV_STABLE},
        {"STAGE", MrvBuildSettings::STAGE},
        {"SERVICE", MrvBuildSettings::SERVICE}};
};
template <> struct EnumNames<MrvPaymentSettings::ANDROID_MARKET> {
    static constexpr std::pair<std::string_view, MrvPaymentSettings::ANDROID_MARKET> NAMES[] = {
        {"GOOGLE", MrvPaymentSettings::GOOGLE}, {"ONE_STORE", MrvPaymentSettings::ONE_STORE}};
};
