#include "app/startup/AppServices.h"
#include "base/Log.h"
#include "base/Random.h"
#include "base/Text.h"
#include "crosspromo/CrossPromoReceiver.h"
#include "crosspromo/Request.h"
#include "engine/Clock.h"
#include "engine/FrameLoop.h"
#include "engine/Scenes.h"
#include "engine/draw/Screen.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/GameConfig.h"
#include "foundation/settings/ResourceName.h"
#include "puzzle/session/InGameStarter.h"
#include "puzzle/testing/TestManager.h"
#include "server/client/request/ApiSpec.h"
#include "server/data/statics/Statics.h"
#include "standin/desktop/Desktop.h"
#include "standin/promotion/PromotionServerHost.h"
#include "standin/server/GameServerHost.h"
#include "standin/store/TestStorePlugin.h"
#include "tools/town/TownTools.h"
#include "ui/PopupManager.h"
#include <cstdio>
#include <random>
#include <unistd.h>

namespace {
struct {
    std::string scene;
    int level = 0;
    bool hasTools = false;
    std::optional<MrvBuildSettings::DEPLOY> deploy;
    std::string referrer, appParams;
    std::optional<int> seed;
    float frameTime = 0;
    int frames = 0;
    std::string picture;
    Screen::Options screen;
    bool isServer = false;
    std::string listenAt = GameServerHost::THIS_MACHINE;
    int port = GameServerHost::PORT;
    bool isPortGiven = false;
} OPTIONS;

bool ReadSize(const char* inText)
{
    const auto parts = Text::Split(inText, 'x');
    OPTIONS.screen.width = parts.size() == 2 ? Text::ToInt(parts[0]).value_or(0) : 0;
    OPTIONS.screen.height = parts.size() == 2 ? Text::ToInt(parts[1]).value_or(0) : 0;
    return OPTIONS.screen.width > 0 && OPTIONS.screen.height > 0;
}

bool ReadDeploy(const char* inText)
{
    for (const auto& [name, level] : EnumNames<MrvBuildSettings::DEPLOY>::NAMES)
        if (name == inText)
            OPTIONS.deploy = level;
    return OPTIONS.deploy.has_value();
}

constexpr struct {
    const char* name;
    /// "" for switches without a value.
    const char* value;
    const char* help;
    /// False when the value makes no sense.
    bool (*read)(const char* inValue);
} SWITCHES[] = {
    {"--scene", "NAME", "starts with this scene", [](const char* v) { return !(OPTIONS.scene = v).empty(); }},
    {"--level", "NUMBER", "starts this stage, without the scenes before it",
     [](const char* v) { return (OPTIONS.level = Text::ToInt(v).value_or(0)) > 0; }},
    {"--tools", "", "lays the makers' side panel over the town",
     [](const char*) { return OPTIONS.hasTools = true; }},
    {"--deploy", "LEVEL",
     "DEV, DEV_STABLE, STAGE or SERVICE: what players get, but DEV with --scene, --level and --tools",
     ReadDeploy},
    {"--referrer", "TEXT", "where the player has found the game, as a store would tell it",
     [](const char* v) { return !(OPTIONS.referrer = v).empty(); }},
    {"--app-params", "TEXT", "what a link has started the game with: policy=1",
     [](const char* v) { return !(OPTIONS.appParams = v).empty(); }},
    {"--episode", "NUMBER", "shows this part of the story's land, whatever the player has reached",
     [](const char* v) { return (GameConfig::TEST_EPISODE = Text::ToInt(v).value_or(0)) > 0; }},
    {"--seed", "NUMBER", "the same seed and the same input give the same game",
     [](const char* v) { return (OPTIONS.seed = Text::ToInt(v)).has_value(); }},
    {"--frame-time", "SECONDS", "each frame lasts this long in the game, and none waits for the clock",
     [](const char* v) { return (OPTIONS.frameTime = Text::ToFloat(v).value_or(0)) > 0; }},
    {"--frames", "NUMBER", "ends after so many frames",
     [](const char* v) { return (OPTIONS.frames = Text::ToInt(v).value_or(0)) > 0; }},
    {"--picture", "FILE",
     "saves the last frame as a PNG file, without a window (--frames 60 --frame-time 0.0167)",
     [](const char* v) { return !(OPTIONS.picture = v).empty(); }},
    {"--size", "WxH", "of the window or picture in pixels (1136x640)", ReadSize},
    {"--no-window", "", "plays without any picture",
     [](const char*) { return OPTIONS.screen.window = Screen::Options::NONE, true; }},
    {"--stay-awake", "", "plays on while another window has the focus",
     [](const char*) { return OPTIONS.screen.pausesInBackground = false, true; }},
    {"--server", "", "runs only the servers; otherwise the game brings its own",
     [](const char*) { return OPTIONS.isServer = true; }},
    {"--listen", "ADDRESS", "of this machine, where others reach the game server; else only this one does",
     [](const char* v) { return !(OPTIONS.listenAt = v).empty(); }},
    {"--port", "NUMBER",
     "of the game server, and the game joins one that runs there (else the first free one from 8080 on); "
     "that of the promotion server lies 4 above",
     [](const char* v) {
         OPTIONS.port = Text::ToInt(v).value_or(0);
         return OPTIONS.isPortGiven =
                    OPTIONS.port > 0 && OPTIONS.port <= UINT16_MAX - PromotionServerHost::PORTS_ABOVE;
     }},
};

void Help()
{
    std::puts("./run [SWITCH ...]");
    for (const auto& each : SWITCHES)
        std::printf("  %-22s %s\n", (std::string(each.name) + " " + each.value).c_str(), each.help);
}

bool ReadSwitches(int inCount, char** inWords)
{
    for (int i = 1; i < inCount; ++i) {
        const auto known = std::find_if(std::begin(SWITCHES), std::end(SWITCHES), [&](auto& each) {
            return std::string_view(each.name) == inWords[i];
        });
        const bool takesValue = known != std::end(SWITCHES) && *known->value;
        if (known == std::end(SWITCHES) || (takesValue && i + 1 == inCount) ||
            !known->read(takesValue ? inWords[++i] : "")) {
            std::fprintf(stderr, "What does '%s' mean here? ./run --help names the switches.\n", inWords[i]);
            return false;
        }
    }
    // The tables send all players there. "0.0.0.0" is nobody's, and no port can stand behind an IPv6 address.
    if (const std::string& place = OPTIONS.listenAt;
        place.find(':') != place.npos || place.find_first_not_of("0.") == place.npos) {
        std::fprintf(stderr,
                     "No player finds the way to %s. Give --listen an IPv4 address of this machine: "
                     "'hostname -I' names them.\n",
                     OPTIONS.listenAt.c_str());
        return false;
    }
    if (!OPTIONS.picture.empty()) {
        OPTIONS.screen.window = Screen::Options::HIDDEN;
        OPTIONS.frameTime = OPTIONS.frameTime > 0 ? OPTIONS.frameTime : 1 / 60.0f;
        OPTIONS.frames = OPTIONS.frames > 0 ? OPTIONS.frames : 60;
    }
    return true;
}

struct Servers {
    const GameServerHost game{OPTIONS.listenAt, OPTIONS.port};
    const PromotionServerHost promotions{OPTIONS.listenAt, OPTIONS.port + PromotionServerHost::PORTS_ABOVE};
};

/// Each game has servers of its own, at the first free port. Those of one data folder work on the same files,
/// so that a player finds his town in all of his windows, whichever he closes first. None when those of
/// another game listen at the port that was given.
std::unique_ptr<Servers> OpenServers()
{
    for (;; ++OPTIONS.port)
        try {
            return std::make_unique<Servers>();
        } catch (const std::exception& error) {
            const auto fault = dynamic_cast<const std::system_error*>(&error);
            const bool isTaken = fault && fault->code() == std::errc::address_in_use;
            if (isTaken && !OPTIONS.isPortGiven)
                continue;
            if (isTaken && !OPTIONS.isServer && GameServerHost::IsAt(OPTIONS.listenAt, OPTIONS.port))
                return nullptr;
            // The title would only say that there is no server.
            std::fprintf(stderr, "%s.\n", error.what());
            std::exit(1);
        }
}

[[noreturn]] void RunServer()
{
    const auto servers = OpenServers();
    std::printf("The game server listens at %s. It may be killed at any time.\n",
                servers->game.Address().c_str());
    std::fflush(stdout);
    for (;;)
        pause();
}

/// Also none when the game is to play with servers elsewhere.
std::unique_ptr<Servers> BringServers()
{
    std::string& game = ApiSpec::Instance().ServerUrl();
    std::string& promotions = CrossPromotion::Server::Settings::Instance().Host(CrossPromoReceiver::deploy());
    const bool isGameHere = game.find(GameServerHost::THIS_MACHINE) != std::string::npos;
    const bool arePromotionsHere = promotions.starts_with(GameServerHost::THIS_MACHINE);
    if (!isGameHere && !arePromotionsHere)
        return nullptr;
    auto servers = OpenServers();
    if (isGameHere)
        game = Text::Format("http://{0}:{1}/", OPTIONS.listenAt, OPTIONS.port);
    if (arePromotionsHere)
        promotions =
            Text::Format("{0}:{1}", OPTIONS.listenAt, OPTIONS.port + PromotionServerHost::PORTS_ABOVE);
    return servers;
}
} // namespace

int main(int inCount, char** inWords)
{
    if (inCount == 2 && std::string_view(inWords[1]) == "--help")
        return Help(), 0;
    if (!ReadSwitches(inCount, inWords))
        return 2;
    const bool isDeveloper = OPTIONS.level > 0 || !OPTIONS.scene.empty() || OPTIONS.hasTools;
    MrvBuildSettings::Instance().deploy =
        OPTIONS.deploy.value_or(isDeveloper ? MrvBuildSettings::DEV : MrvBuildSettings::SERVICE);
    if (OPTIONS.isServer)
        RunServer();
    const auto servers = BringServers();
    DesktopPlugin& device = Desktop::Install();
    device.installReferrer = OPTIONS.referrer;
    device.appParams = OPTIONS.appParams;
    TestStorePlugin::Install();
    ProvideAppServices();
    if (OPTIONS.hasTools)
        Scenes::Loaded.Add(Callback<const std::string&>::Free(&TownTools::LayOver));
    // The tables of the last log-in hold until the server sends newer ones. With --level there is no log-in,
    // and the stage is the package's, as it is now.
    Statics& statics = Statics::Instance();
    if (OPTIONS.level == 0)
        statics.GetLocalSavedVersions();
    LocaleUrl::LoadFromLocal(statics.locale.GetUrl());
    Random::Seed(OPTIONS.seed ? uint64_t(*OPTIONS.seed) : std::random_device()());
    Clock::FixDelta(OPTIONS.frameTime);
    OPTIONS.screen.title = ProjectExtensions::Locale("TITLE");
    if (!Screen::Open(OPTIONS.screen))
        return 1;
    GameConfig::INGAME_TESTER = TestManager::It().IsStageAlone = OPTIONS.level > 0;
    if (OPTIONS.level == 0)
        Scenes::Load(OPTIONS.scene.empty() ? ResourceName::SCENE_TITLE : OPTIONS.scene);
    else if (!InGameStarter::Start(ResourceName::GetStageID(OPTIONS.level)))
        return std::fprintf(stderr, "There is no level %d.\n", OPTIONS.level), 2;
    if (OPTIONS.frames == 0) {
        FrameLoop::Run();
        return 0;
    }
    FrameLoop::Steps(OPTIONS.frames);
    const auto popup = PopupManager::Instance().topPopup();
    Log::Info(Text::Format("It ends in the scene {0}, with {1} open", Scenes::ActiveName(),
                           popup ? popup->Name() : "no popup"));
    return OPTIONS.picture.empty() || Screen::SavePicture(OPTIONS.picture) ? 0 : 1;
}
