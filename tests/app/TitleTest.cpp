#include "../KillableTest.h"
#include "LongRun.h"
#include "PlayedTitle.h"
#include "app/bundles/WorldMapAssetBundleManager.h"
#include "app/popups/web/PopupPolicyAgree.h"
#include "app/popups/web/PopupWebView.h"
#include "base/HeardLog.h"
#include "engine/Device.h"
#include "engine/files/Preferences.h"
#include "engine/files/Worker.h"
#include "engine/network/HttpRequest.h"
#include "engine/network/TestServer.h"
#include "foundation/lifetimes/ObserverManager.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "server/data/statics/Statics.h"
#include "ui/sound/SoundManager.h"

using ProjectExtensions::Locale;

namespace {
class Title : public PlayedTitle {
protected:
    ~Title() override { Device::PretendNetwork({}); }

    /// How many steps a whole pass tells the player of.
    int StepsOfPass()
    {
        const HeardLog log;
        RestartUntil(IsPastTitle);
        const int count =
            int(std::ranges::count_if(log.Lines(), [](auto& each) { return each.ends_with(")</color>"); }));
        EXPECT_TRUE(TextOf("_loadingBar").ends_with(Text::Format("({0}/{0})</color>", count)));
        // The loader of pictures warns of each that it fetches.
        for (const std::string& line : log.Troubles())
            EXPECT_TRUE(line.starts_with("Download http")) << line;
        return count;
    }
    /// Gives the player's id.
    std::string PlayOnce(bool inIsGuest = false)
    {
        RestartUntil(IsPastTitle, inIsGuest);
        return model.user_id();
    }
    static std::vector<std::string> DownloadedFiles()
    {
        const Statics& statics = Statics::Instance();
        std::vector<std::string> files;
        for (const auto* row : AssetbundleUrlExtension::GetList(statics.assetbundle_url))
            files.push_back(WorldMapAssetBundleManager::GetFilePath(row->path));
        for (const char* group :
             {DataUrlExtension::SOUND, DataUrlExtension::TILED, DataUrlExtension::LUA_SCRIPT})
            if (const auto* row = DataUrlExtension::Get(statics.data_url, group))
                files.push_back(DataUrlExtension::GetFullPath(*row));
        return files;
    }
};

class TitleOfBuild : public Title, public testing::WithParamInterface<MrvBuildSettings::DEPLOY> {
protected:
    TitleOfBuild() { Deploy(GetParam()); }
    const int watermark = GetParam() != MrvBuildSettings::SERVICE;
};
INSTANTIATE_TEST_SUITE_P(Title, TitleOfBuild,
                         testing::Values(MrvBuildSettings::DEV, MrvBuildSettings::SERVICE));
} // namespace

// ---- The steps

TEST_P(TitleOfBuild, LaterPassesLeaveOutWhatIsSetUpOnce)
{
    device.installReferrer = "a friend";
    EXPECT_EQ(StepsOfPass(), 20 + watermark);
    EXPECT_EQ(TextOf("_userId"), watermark ? "Id: " + model.user_id() : "");
    for (const std::string& file : DownloadedFiles())
        EXPECT_TRUE(std::filesystem::exists(file));
    const std::string name = SNS::Instance->me()->nickname();
    EXPECT_EQ(model.user_profile_set.Find(model.user_id())->name,
              watermark ? name : ProjectExtensions::Encrypt(name));

    const std::string sent = "PUSH_TOKEN_SEND" + MrvBuildSettings::DEPLOY_LEVEL();
    EXPECT_EQ(Preferences::GetInt(sent), 0);
    EXPECT_EQ(StepsOfPass(), 18 + watermark);
    EXPECT_EQ(Preferences::GetInt(sent), 1);
    EXPECT_EQ(device.installReferrer, "a friend");
}

TEST_P(TitleOfBuild, APassThatWasBrokenOffDoesNotCount)
{
    device.installReferrer = "a friend";
    RestartUntil([] { return Step() == "PROC_UPDATE_SNS"; });
    // The steps that are left would be quicker than the change of scenes.
    EXPECT_EQ(StepsOfPass(), 21 + watermark);
    EXPECT_EQ(device.installReferrer, "");
}

TEST_F(Title, WhoHasBegunAMissionSeesNoFilm)
{
    const std::string player = PlayOnce();
    RunUntilIn(ResourceName::SCENE_INTRO);
    host.Server().Administer(player, [](const PlayerCall& inCall) {
        inCall.player.Write(Json().Set("id", "AREA01_MAILBOX").Set("clear", 1), "mission_stat_set",
                            "AREA01_MAILBOX");
    });
    PlayOnce();
    RunUntil([] { return Scenes::ActiveName() != ResourceName::SCENE_TITLE; });
    EXPECT_EQ(Scenes::ActiveName(), ResourceName::SCENE_WORLDMAP);
}

TEST_F(Title, ItSpeaksTheLanguageOfTheDeviceAlsoOneThatItHasSpokenBefore)
{
    for (const auto& [locale, name] :
         {std::pair{"en_US", "Our Little Town"}, {"ko_KR", "우리 작은 마을"}, {"en_US", "Our Little Town"}}) {
        setenv("LC_ALL", locale, true);
        RestartUntil([] { return Step() == "PROC_LOGIN_GAMESERVER"; });
        EXPECT_EQ(Locale("TITLE"), name) << "before the log-in";
        GoOnUntil(IsPastTitle);
        EXPECT_EQ(Locale("TITLE"), name);
    }
}

TEST_F(Title, OfflineThePlayerIsToldEveryFifteenSeconds)
{
    Device::PretendNetwork(Device::ENetwork::NONE);
    RestartUntil([] { return Step() == "WAIT_FOR_ONLINE"; });
    Clock::FixDelta(0.25f);
    for (int i = 0; i < 2; ++i) {
        const double since = Clock::Now();
        RunUntil(HasDialog);
        EXPECT_NEAR(Clock::Now() - since, 15, 0.8);
        FrameLoop::Steps(80);
        EXPECT_EQ(PopupManager::Instance().reservedPopupCount(), 0);
        Answer("E_OFFLINE");
    }
    Clock::FixDelta(1 / 60.0f);
    Device::PretendNetwork({});
    GoOnUntil(IsPastTitle);
}

TEST_F(Title, ALinkCanAskForTheChangedPolicy)
{
    PlayOnce();
    AppManager::appParam = "from=mail&policy=1";
    RestartUntil([] { return PopupManager::Instance().GetPopup<PopupWebView>(); });
    FrameLoop::Steps(60);
    EXPECT_EQ(Step(), "PROC_CHECK_NOTIFICATION_POLICY");
    // Nothing leads back from one policy, so it has to lead on to the other.
    Tap("link");
    FrameLoop::Steps(60);
    EXPECT_TRUE(Scenes::FindObject("link")->IsActive());
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    GoOnUntil(IsPastTitle);
}

// ---- The agreements

TEST_F(Title, OnlyAgreeingToAllLetsThePlayerIn)
{
    struct Strict : DesktopPlugin {
        EPermissionGrantType GetPermissionGrantStatus(const std::string&) override { return status; }
        EPermissionGrantType status = EPermissionGrantType::NEED_EXPLANATION;
    };
    MorvaneNativeExtension::plugin = std::make_unique<Strict>();
    const auto isTicked = [] { return Scenes::FindObject("_imgAgreeAll")->IsActiveSelf(); };
    OpenTitle(false);
    Tap("_btnAgreeAll");
    FrameLoop::Steps(60);
    EXPECT_EQ(Step(), "PROC_REQUEST_PERMISSION");
    EXPECT_FALSE(isTicked());
    static_cast<Strict&>(*MorvaneNativeExtension::plugin).status = EPermissionGrantType::ALREADY_GRANTED;
    Tap("_btnAgreeAll");

    Tap("_btnAgree1");
    EXPECT_FALSE(isTicked());
    Tap("_btnAgree2");
    EXPECT_TRUE(isTicked());
    const auto terms = PopupManager::Instance().GetPopup<PopupPolicyAgree>();
    terms->OnAndroidBackbutton();
    terms->OnAgree_All_BtnClicked();
    FrameLoop::Steps(20);
    terms->OnAgree_2_BtnClicked();
    FrameLoop::Steps(90);
    EXPECT_EQ(Step(), "PROC_POLICY_AGREEMENT");
    EXPECT_EQ(Preferences::GetInt("MRV.PolicyAgreement"), 0);
    Tap("_btnAgreeAll");
    GoOnUntil(IsPastTitle);

    // Not again, until the device forgets.
    PlayOnce();
    AppManager::GoToTitle(true);
    RunUntil([] { return PopupManager::Instance().GetPopup<PopupPolicyAgree2>(); });
}

// ---- Accounts

TEST_P(TitleOfBuild, ABannedPlayerIsToldAndTheGameQuits)
{
    host.Server().Ban(PlayOnce());
    RestartUntil(HasDialog);
    Answer("E_USER_BANNED");
    FrameLoop::Steps(30);
    EXPECT_EQ(quits, 1);
    EXPECT_EQ(Step(), "PROC_LOGIN_GAMESERVER");
}

TEST_P(TitleOfBuild, AnAccountThatMovedOrIsBeingDeletedComesBackIfThePlayerSaysSo)
{
    const std::string player = PlayOnce();
    const std::tuple<const char*, const char*, const char*> CASES[] = {
        {"device_id", "elsewhere", "E_CHANGED_DEVICE"},
        {"player_id", "somebody", "E_CHANGED_DEVICE"},
        {"status", "6", "ALERT_DELETE_PROGRESS_USER_DESC"},
    };
    for (const auto& [column, value, question] : CASES) {
        SCOPED_TRACE(column);
        ChangeAccount(player, column, value);
        RestartUntil(HasDialog);
        Answer(question, false);
        RunUntil([] {
            return Scenes::FindObject("_loginSNSButton") && Scenes::FindObject("_loginSNSButton")->IsActive();
        });
        GoOnUntil(HasDialog);
        // The tables come again with a second log-in, and still have to be filtered.
        Statics::Instance().payment.Fill(Json::Array().Add(Json().Set("id", 1).Set("market", "elsewhere")));
        Answer(question, true);
        GoOnUntil(IsPastTitle);
        EXPECT_EQ(model.user_id(), player);
        EXPECT_EQ(model.user_info->status, "1");
        EXPECT_EQ(model.user_info->device_id, Device::UniqueId());
        EXPECT_FALSE(Statics::Instance().payment.First([](auto& each) { return each.market != "google"; }));
    }
}

// Logging out makes the device forget that it has asked.
TEST_F(Title, NotificationsThatAreOffStayOffAfterALogOut)
{
    PlayOnce();
    Server::register_pushtoken_disable(true, false).Send();
    RunUntil([&] { return model.user_data->push_disabled == "1"; });
    Preferences::Delete("PRF_KEY_PUSH_AGREE" + MrvBuildSettings::DEPLOY_LEVEL());
    PlayOnce();
    EXPECT_EQ(model.user_data->push_disabled, "1");
}

TEST_F(Title, AGuestIsAtHomeOnAnyDevice)
{
    const std::string player = PlayOnce(true);
    ChangeAccount(player, "player_id", "somebody");
    EXPECT_EQ(PlayOnce(true), player);
}

TEST_F(Title, AMoveThatFailsLeadsBackToTheTitle)
{
    ChangeAccount(PlayOnce(), "device_id", "elsewhere");
    RestartUntil(HasDialog);
    host.Expect(ETrouble::DECLINED);
    Answer("E_CHANGED_DEVICE");
    RunUntil(HasDialog);
    Answer(Dialog(), false);
    Answer(Locale("E_LOG_IN_FAILED", int(ERefusal::BUSY)));
    Answer("E_CHANGED_DEVICE");
    GoOnUntil(IsPastTitle);
    EXPECT_EQ(quits, 0);
}

// ---- Troubles

// Whatever goes wrong, and whether the player tries again or not: he is never left before a screen that does
// nothing.
TEST_P(TitleOfBuild, EveryRequestAndDownloadMayFail)
{
    const auto forgetDownloads = [] {
        Worker::Finish();
        std::filesystem::remove_all(Disk::CacheFolder());
        Preferences::Delete("PRF_KEY_PUSH_AGREE" + MrvBuildSettings::DEPLOY_LEVEL());
        Preferences::Delete("PUSH_TOKEN_SEND" + MrvBuildSettings::DEPLOY_LEVEL());
        TitleSceneMain::IsInitialized = false;
    };
    const auto needsPlayer = [] { return HasDialog() || IsPastTitle(); };
    // The store's messages count as downloads.
    const std::function<void(ETrouble)> KINDS[] = {
        [&](ETrouble inTrouble) { host.Expect(inTrouble); },
        [&](ETrouble inTrouble) { host.ExpectMessenger(inTrouble); },
        [&](ETrouble inTrouble) { host.ExpectDownload(inTrouble); },
    };
    int round = 0;
    for (const auto& expect : KINDS) {
        const auto pass = [&](int inCount) {
            for (int i = 0; i < inCount; ++i)
                expect(ETrouble::NONE);
        };
        constexpr int PLENTY = 1000;
        forgetDownloads();
        pass(PLENTY);
        RestartUntil(IsPastTitle);
        const int count = PLENTY - host.ForgetTroubles();
        for (int before = 0; before < count; ++before)
            for (const ETrouble trouble :
                 {ETrouble::LOST, ETrouble::BROKEN_OFF, ETrouble::DECLINED, ETrouble::SPOILED})
                for (const bool triesAgain : {true, false}) {
                    if (++round % Rounds(47, 1) != 0)
                        continue;
                    SCOPED_TRACE(round);
                    forgetDownloads();
                    pass(before);
                    expect(trouble);
                    RestartUntil(needsPlayer);
                    int dialogs = 0;
                    for (; !IsPastTitle() && !HasFailure(); ++dialogs) {
                        ASSERT_LT(dialogs, 4) << Dialog();
                        EXPECT_FALSE(Locale(Dialog()).starts_with("E_")) << Dialog();
                        Answer(Dialog(), triesAgain);
                        std::exchange(quits, 0) ? RestartUntil(needsPlayer) : GoOnUntil(needsPlayer);
                    }
                    for (const std::string& file : DownloadedFiles())
                        EXPECT_TRUE(std::filesystem::exists(file));
                    host.ForgetTroubles();
                    ASSERT_FALSE(HasFailure());
                    // Without a dialog there is no other answer to try.
                    if (dialogs == 0)
                        break;
                }
    }
    RecordProperty("rounds", round);
}

TEST_F(Title, WhoCantReachTheServerIsToldAndWhoGivesUpHisLogInIsNot)
{
    const auto hasButtons = [] {
        const auto button = Scenes::FindObject("_loginSNSButton");
        return button && button->IsActive();
    };
    const std::string player = PlayOnce(true);
    host.ExpectMessenger(ETrouble::LOST);
    AppManager::GoToTitle(false);
    Answer("E_LOCAL_TIMEOUT");
    // Nobody has to press a button.
    RunUntil(IsPastTitle);
    EXPECT_EQ(model.user_id(), player);

    SNS::Instance->Logout();
    AppManager::GoToTitle(false);
    RunUntil(hasButtons);
    for (const auto& [trouble, told] :
         {std::pair{ETrouble::DECLINED, ""}, {ETrouble::LOST, "E_LOCAL_TIMEOUT"}}) {
        host.ExpectMessenger(trouble);
        Tap("_loginSNSButton");
        RunUntil(hasButtons);
        FrameLoop::Steps(30);
        EXPECT_EQ(Dialog(), told);
    }
}

TEST_F(Title, AFullDiskIsToldAndTheNextPassGoesOn)
{
    RestartUntil([] { return Step() == "PROC_INIT_CONTROLLERS"; });
    // Nothing can be written in the place of a folder that has something in it.
    const std::string map = DataUrlExtension::GetFullPath(
        *DataUrlExtension::Get(Statics::Instance().data_url, DataUrlExtension::TILED));
    std::filesystem::create_directories(map + "/full");
    RunUntil(HasDialog);
    std::filesystem::remove_all(map);
    Answer("INSUFFICIENT_STORAGE_SPACE");
    GoOnUntil(IsPastTitle);
}

TEST_F(Title, SpoiledFilesAreFetchedAgain)
{
    PlayOnce();
    std::map<std::string, std::string> whole;
    for (const std::string& file : DownloadedFiles()) {
        whole[file] = *Disk::Read(file);
        Disk::Write(file, whole[file].substr(0, whole[file].size() / 2));
    }
    PlayOnce();
    for (const auto& [file, bytes] : whole)
        EXPECT_TRUE(Disk::Read(file) == bytes) << file;
}

TEST_F(Title, ADataFileThatArrivesSpoiledIsAskedForAgain)
{
    std::atomic<int> asked = 0;
    TestServer content([&](auto&) {
        return TestServer::Ok(++asked == 1 ? "<html>Log in to our wifi</html>" : R"({"group_set":{}})");
    });
    RestartUntil([] { return Step() == "PROC_INIT_CONTROLLERS"; });
    auto& files = Statics::Instance().data_url;
    for (auto& [id, row] : files)
        if (row.group == DataUrlExtension::SOUND)
            row.url = content.Address();
    // Only other versions of the game need this one, and it can't be had.
    ServerStatics::DataUrl other = files.begin()->second;
    other.group = "other";
    other.url = host.Address() + "/nowhere";
    files[-1] = other;
    Answer("E_NETWORK_ERROR");
    GoOnUntil([] { return Step() == "PROC_PRELOAD"; });
    EXPECT_EQ(asked, 2);
    files.Remove(-1);
    // Other tests are to hear the real table.
    AppManager::GoToTitle(false);
}

// The host takes the connection, and then says nothing.
TEST_F(Title, WhoWaitsForASilentHostIsToldAndTriesAgain)
{
    Worker::Finish();
    std::filesystem::remove_all(Disk::CacheFolder());
    host.lateSeconds = 1000;
    host.ExpectDownload(ETrouble::LATE, "/data/");
    RestartUntil([] { return Step() == "TryToPullDataFromGameServiceServer1"; });
    {
        const Kept<double> usual{HttpRequest::LONGEST_SILENCE};
        HttpRequest::LONGEST_SILENCE = 1;
        RunUntil(HasDialog);
    }
    Answer("E_NETWORK_ERROR");
    GoOnUntil(IsPastTitle);
}

// Each time from the town, where the player has looked into his mail and his settings.
TEST_F(Title, ReturnsLeaveNothingBehind)
{
    const auto census = [] {
        PassTitle();
        for (const char* button : {"BTN_mail", "BTN_setting"}) {
            Tap(button);
            EXPECT_FALSE(PopupManager::Instance().hasNoPopup()) << button;
            SettleIn();
        }
        RestartUntil([] { return Step() == "PROC_INIT_CONTROLLERS"; });
        std::map<std::string, int> counts;
        Scenes::ForEachTop([&](SceneObject& inTop) {
            inTop.ForEachBelow([&](SceneObject& inObject) {
                counts[inTop.Name()] += 1 + int(inObject.Components().size());
            });
        });
        counts["bundles"] = WorldMapAssetBundleManager::Instance()->openCount();
        counts["listeners"] = ListenerCount::Now();
        counts["observers"] = ObserverManager::it().listenerCount();
        return counts;
    };
    // A new player's arrival is another.
    OpenTitle();
    census();
    auto first = census();
    const int returns = Rounds(6, 30);
    for (int i = 1; i < returns; ++i)
        census();
    // What is just on its way when it is counted makes a small difference.
    for (const auto& [name, count] : census())
        EXPECT_LT(count, first[name] + returns / 2) << name;
    for (const auto& [name, count] : first)
        RecordProperty(name, count);
}

// ---- Kills

namespace {
class KilledTitle : public PlayedTitle {};
} // namespace

// Only for the test below. It reports each step that it has come to, and then the end.
TEST_F(KilledTitle, DISABLED_OneLife)
{
    OpenTitle();
    std::string_view reported;
    GoOnUntil([&] {
        const ssize_t news = std::exchange(reported, Step()) != Step();
        EXPECT_EQ(write(KillableTest::REPORTS, ".", size_t(news)), news);
        return IsPastTitle();
    });
    EXPECT_EQ(write(KillableTest::REPORTS, HasFailure() ? "?" : "!", 1), 1);
    pause();
}

TEST(Killed, AtAnyStepOfTheTitleTheNextStartSucceeds)
{
    const std::filesystem::path home = Disk::DataFolder() + "/killed-title";
    // Gives the last report that it has read. Steps that take no frame go by unseen.
    const auto live = [&](int inReports) {
        const KillableTest game("KilledTitle.DISABLED_OneLife", home);
        char report = '.';
        while (inReports-- > 0 && report == '.')
            if (read(game.reports, &report, 1) != 1)
                report = '?';
        game.Kill();
        return report;
    };
    char end = '.';
    for (int step = Rounds(5, 1); end == '.'; step += Rounds(5, 1)) {
        std::filesystem::create_directories(home);
        end = live(step);
        EXPECT_EQ(live(100), '!') << "after a kill at " << step;
        std::filesystem::remove_all(home);
    }
}
