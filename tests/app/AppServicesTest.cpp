#include "app/bundles/WorldMapAssetBundleManager.h"
#include "app/popups/small/IndicatorUI.h"
#include "app/popups/small/TouchAlert.h"
#include "app/scenes/LoadingScene.h"
#include "app/services/AnalyticsManager.h"
#include "app/services/AppLogCollector.h"
#include "base/Kept.h"
#include "engine/Template.h"
#include "engine/TestFrames.h"
#include "engine/files/Disk.h"
#include "engine/files/Package.h"
#include "engine/interface/Label.h"
#include "engine/motion/AnimationMachine.h"
#include "engine/network/TestServer.h"
#include "foundation/GameServices.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "standin/desktop/Desktop.h"
#include <regex>

namespace {
class AppServices : public TestFrames {
    const Kept<GameServices> _services{Services};
    const Kept<MrvBuildSettings> _build{MrvBuildSettings::Instance()};
};
using Bundles = WorldMapAssetBundleManager;
} // namespace

TEST_F(AppServices, ABundlesFileIsNamedByTheHashOfItsPath)
{
    const std::pair<const char*, const char*> CASES[] = {
        {"a.b", "94741.b"}, {"마을/tiles.bundle", "-376236098.bundle"}, {"x./../../y", "194622592.bundle"}};
    for (const auto& [path, file] : CASES)
        EXPECT_EQ(Bundles::GetFilePath(path), Disk::CacheFolder() + "/" + file);
}

TEST_F(AppServices, OnlyAWholeBundleIsKept)
{
    const auto pack = [](std::string inNote) {
        return Bundle::Pack(std::vector<std::pair<std::string, std::string>>{
            {"Hop.machine", "<machine start='Up'><state name='Up'/></machine>"}, {"note.txt", inNote}});
    };
    Bundles& bundles = *Bundles::Instance();
    const std::pair<std::string, bool> CASES[] = {
        {"", false}, {pack("AccessDenied"), false}, {pack("").substr(0, 30), false}, {pack(""), true}};
    for (const auto& [body, isGood] : CASES) {
        TestServer server(TestServer::Ok(body));
        Services.SystemValue = [&](auto) { return server.Address(""); };
        std::optional<bool> result;
        bundles.Download({&object, [&](bool inIsThere) { result = inIsThere; }}, {}, "hop.bundle");
        while (!result)
            FrameLoop::Step();
        EXPECT_EQ(result, isGood);
        EXPECT_EQ(Bundles::HasAssetBundle("hop.bundle"), isGood);
    }
    const auto hop = bundles.GetObject<AnimationMachine>("hop.bundle", "Hop");
    EXPECT_TRUE(hop && hop == bundles.GetObject<AnimationMachine>("hop.bundle", "Hop"));
    EXPECT_FALSE(bundles.GetObject<AnimationMachine>("hop.bundle", "Skip"));

    int loaded = 0;
    for (const bool isCalledOff : {true, false}) {
        bundles.RemoveAssetBundle("hop.bundle");
        bundles.LoadAllAssetsAsync({&object, [&] { ++loaded; }}, "hop.bundle");
        if (isCalledOff)
            bundles.Clear();
        FrameLoop::Steps(3);
    }
    EXPECT_EQ(loaded, 1);
    EXPECT_NE(hop, bundles.GetObject<AnimationMachine>("hop.bundle", "Hop"));
    bundles.Clear();
    Bundles::RemoveFiles("hop.bundle");
}

// Two windows may fetch the same bundle, and each clears the way for it.
TEST_F(AppServices, ABundleIsSavedWhileAnotherWindowMakesRoomForIt)
{
    std::atomic<bool> isSaving = true;
    std::thread window([&] {
        while (isSaving)
            Bundles::RemoveFiles("hop.bundle");
    });
    for (int i = 0; i < 100; ++i)
        EXPECT_TRUE(Disk::Write(Bundles::GetFilePath("hop.bundle"), std::string(1'000'000, 'a')));
    isSaving = false;
    window.join();
    Bundles::RemoveFiles("hop.bundle");
}

TEST_F(AppServices, AnalyticsKeepTheOrderAndTheKindsOfTheirValues)
{
    Desktop::Install();
    const HeardLog log;
    AnalyticsManager::DailyBonus(3);
    AnalyticsManager::Purchase("google", "0.99", "7", "usd", "normal");
    EXPECT_EQ(
        log.Lines(),
        (std::vector<std::string>{
            R"([Attribution] DailyBonus {"3day_reward":1})",
            R"([Attribution] Purchase {"market":"google", "price":"0.99", "payment_id":"7", "currency":"usd", "pay_type":"normal"})"}));
}

TEST_F(AppServices, EachPlaceInTheCodeIsReportedOnce)
{
    std::atomic<int> posts = 0;
    TestServer chat([&](auto&) { return ++posts, TestServer::Ok(""); });
    MrvBuildSettings::Instance().slackChannel = chat.Address();
    object.AddComponent<AppLogCollector>().EnableRemoteReport(true);
    if (const auto other = Scenes::FindObject("(Singleton)AppLogCollector"))
        other->DestroyNow();
    // Each place in the code is reported once. A line that is ignored doesn't count as the report of its
    // place.
    const std::pair<ELogType, const char*> LINES[] = {{ELogType::ERROR, "KakaoGameSDK object disabled"},
                                                      {ELogType::WARNING, "a warning"},
                                                      {ELogType::ERROR, "the first"},
                                                      {ELogType::ERROR, "the second"}};
    for (const auto& [type, text] : LINES)
        Log::Write(type, text);
    while (posts == 0)
        FrameLoop::Step();
    FrameLoop::Steps(100);
    EXPECT_EQ(posts, 1);
    const std::string request = chat.LastRequest();
    const Json attachments = Json::Parse(request.substr(request.find("\r\n\r\n")))["attachments"];
    EXPECT_EQ(attachments[0]["title"].Text() + attachments[0]["text"].Text(), "Errorthe first");
    EXPECT_EQ(std::ranges::count(attachments[2]["text"].Text(), '\n'), 8);
}

TEST_F(AppServices, AToastFillsTheGapsThatItHasValuesFor)
{
    Services.LocaleText = [](std::string_view inKey) {
        return inKey == "INDICATOR_SEND_HEART" ? "[user_name] and [user_count]" : Text::ToLower(inKey);
    };
    IndicatorUI::Instance().Show(IndicatorText::INDICATOR_SEND_HEART, {{IndicatorParam::user_name, "TILLY"}});
    EXPECT_EQ(IndicatorUI::Instance().GetText(), "tilly and [user_count]");
    IndicatorUI::Instance().sceneObject().DestroyNow();
}

TEST_F(AppServices, HintsTakeTurnsAndLetEachOtherFinish)
{
    TouchAlert& hint =
        *Template::Instantiate("Prefabs/Indicator/TouchAlert", &object)->GetComponent<TouchAlert>();
    EXPECT_FALSE(hint.Play("Play") || hint.sceneObject().IsActive());
    hint.SetLocales({"a", "b", "c"});
    std::string said;
    for (int i = 0; i < 4; ++i) {
        EXPECT_TRUE(hint.Play("Play"));
        FrameLoop::Steps(2);
        EXPECT_FALSE(hint.Play("Play"));
        said += hint.sceneObject().GetComponentBelow<Label>()->GetText();
        FrameLoop::Steps(4);
    }
    EXPECT_EQ(said, "abca");
}

TEST_F(AppServices, TheLoadingSceneLeavesOnlyTheNextOne)
{
    object.KeepAcrossScenes();
    Scenes::Load("Intro");
    FrameLoop::Steps(2);
    LoadingScene::LoadScene("Sample");
    FrameLoop::Steps(20);
    EXPECT_EQ(Scenes::ActiveName(), "Sample");
    EXPECT_FALSE(Scenes::FindComponent<LoadingScene>() || Scenes::FindObject("_btnSkip"));
}

// What appears in the middle of a frame is drawn before it starts.
TEST_F(AppServices, AButtonSaysWhatItDoesInItsFirstFrame)
{
    const auto button = Template::Instantiate("Prefabs/Widgets/Withdrawal", &object);
    EXPECT_EQ(button->Find("label")->GetComponent<Label>()->GetText(), "BT_WITHDRAWAL_RIGHT");
}

TEST(House, WhatTemplatesSayIsWritten)
{
    const Json texts = Json::Parse(*Package::Read("Statics/en", ".json"));
    const std::regex key("<TextLocale key=\"(\\w+)\"");
    for (const std::string& path : Package::List("Prefabs", ".xml")) {
        const std::string text = *Package::Read(path, ".xml");
        for (std::sregex_iterator found(text.begin(), text.end(), key), end; found != end; ++found)
            EXPECT_TRUE(texts.Has((*found)[1].str())) << path << " says " << (*found)[1];
    }
}
