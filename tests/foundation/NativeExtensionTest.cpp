/*
 * Checks the traffic between the game and the phone's native side, with the test playing the
 * phone. Requests leave as JSON through a plugin and are recorded in a list. Answers come back as
 * JSON through NativeMessages, addressed to a handler object and method by name, and run the
 * callbacks that wait for that action. A test therefore sets the plugin, asks, looks at what was
 * sent, replies and then looks at what the callbacks wrote down.
 */
#include "base/HeardLog.h"
#include "engine/Device.h"
#include "engine/NativeMessages.h"
#include "engine/TestFrames.h"
#include "engine/files/Preferences.h"
#include "foundation/native/MorvaneNativeExtension.h"
#include "foundation/native/MrvFcmInit.h"

namespace {
/// A phone whose answers are sent by the test.
struct Phone : MorvanePluginBase {
    explicit Phone(std::vector<std::string>& outSent) : sent(outSent) {}
    void request(const MrvNativeCall& inCall) override { sent.push_back(inCall.getParamString()); }
    std::string GetNetworkStatus() override { return ENetworkType::MOBILE; }
    EPermissionGrantType GetPermissionGrantStatus(const std::string&) override
    {
        return EPermissionGrantType::NEED_EXPLANATION;
    }
    std::string GetAllPermissions() override { return ""; }
    void showAppDetail() override {}
    bool IsInstalled(const std::string&) override { return false; }
    // Refers to the test's own list, so it can be read although the plugin pointer owns the phone.
    std::vector<std::string>& sent;
};

class NativeExtension : public TestFrames {
protected:
    // The plugin and the handler object are reached through globals and would last into the next
    // test. The body runs before the members are destroyed, so the phone is gone before the list
    // it refers to.
    ~NativeExtension() override
    {
        MorvaneNativeExtension::plugin = nullptr;
        MorvaneResponseHandler::Instance().sceneObject().Destroy();
    }
    void GivePhone() { MorvaneNativeExtension::plugin = std::make_unique<Phone>(sent); }
    void Reply(const std::string& inText, const std::string& inMethod = "OnMorvaneResponseComplete")
    {
        NativeMessages::Send("MorvaneResponseHandler", inMethod, inText);
        // The checks come after a frame, by which the message has been handled.
        FrameLoop::Step();
    }
    Callback<> Note(std::string inName)
    {
        return {&object, [=, this] { heard += inName; }};
    }

    HeardLog log;
    MorvaneNativeExtension& native = MorvaneNativeExtension::Instance();
    std::vector<std::string> sent;
    std::string heard;
};
} // namespace

TEST_F(NativeExtension, WithoutPhoneHasFixedAnswers)
{
    EXPECT_EQ(native.GetNetworkStatus(), "NOT_CONNECTED");
    EXPECT_FALSE(native.IsInstalled("com.kakao.talk"));
    EXPECT_EQ(native.CheckPermission("android.permission.READ_EXTERNAL_STORAGE"), EPermissionGrantType::NONE);
    // With no plugin set, the alert presses no button, so neither callback runs.
    native.ShowAlert("", "", "", "", Note("okay"), {});
    EXPECT_EQ(heard, "");
}

TEST_F(NativeExtension, TheSubstituteAnswersInsideTheCall)
{
    // No plugin was given, yet the callback has run with status 0 when Initialize returns, so no
    // frame step is needed.
    native.Initialize("", {&object, [this](int inStatus, const Json&) { heard = std::to_string(inStatus); }});
    EXPECT_EQ(heard, "0");
    EXPECT_EQ(native.GetNetworkStatus(), "WIFI");
    Device::PretendNetwork(Device::ENetwork::NONE);
    EXPECT_EQ(native.GetNetworkStatus(), "NOT_CONNECTED");
    // Ends the pretence, which is not bound to this test's objects.
    Device::PretendNetwork(std::nullopt);
}

TEST_F(NativeExtension, AlertsCallTheButtonThatWasPressed)
{
    GivePhone();
    native.ShowAlert("Title", "Text", "", "", Note("okay"), Note("cancel"));
    // An empty label for okay is replaced by a default one, while an empty cancel label is left
    // out, which makes an alert with one button.
    EXPECT_EQ(sent.back(), R"({"action":"SHOW_ALERT", "title":"Title", "message":"Text", "okay":"확인"})");
    Reply(R"({"action":"SHOW_ALERT","result":{"status":0,"button":1}})");
    EXPECT_EQ(heard, "cancel");

    native.ShowAlert("Title", "Text", "Yes", "No", Note("okay"), Note("cancel"));
    EXPECT_NE(sent.back().find(R"("okay":"Yes", "cancel":"No")"), std::string::npos);
    // Button 2 belongs to neither callback but still uses up the alert. The next reply, with
    // button 0, finds nobody waiting, so heard keeps its text from the first alert.
    Reply(R"({"action":"SHOW_ALERT","result":{"button":2}})");
    Reply(R"({"action":"SHOW_ALERT","result":{"button":0}})");
    EXPECT_EQ(heard, "cancel") << "the first reply spent it";
}

TEST_F(NativeExtension, OneReplyServesAllWhoWait)
{
    GivePhone();
    // Success writes the name alone, failure the name, status and message, so the text tells which
    // callback ran. The callback below keeps its own copy of this function.
    const auto ask = [&](std::string inName) {
        native.RequestPermission(inName, {&object, [=, this](int, const Json&) { heard += inName; }},
                                 {&object, [=, this](int inStatus, const std::string& inMessage) {
                                      heard += inName + std::to_string(inStatus) + inMessage;
                                  }});
    };
    // Who asks again inside the callback waits for the next reply.
    native.RequestPermission("first", {&object, [=](int, const Json&) { ask("again"); }}, {});
    ask("second");
    Reply(R"({"action":"REQUEST_PERMISSION"})");
    // Both requests waited for the same action and were served by one reply. Had the request made
    // inside the first callback been served too, "again" would stand here.
    EXPECT_EQ(heard, "second");
    Reply(R"({"action":"REQUEST_PERMISSION","error":{"code":7,"message":"denied"}})",
          "OnMorvaneResponseError");
    // The error reaches the one request still waiting: "again", 7 and "denied".
    EXPECT_EQ(heard, "secondagain7denied");
    EXPECT_EQ(MorvaneResponseHandler::lastestStatus, 7);
    EXPECT_EQ(MorvaneResponseHandler::lastestError, "denied");
    // Nobody waits any more, so a late reply changes nothing, and neither does a text that can't
    // be parsed.
    Reply(R"({"action":"REQUEST_PERMISSION"})");
    Reply("no JSON");
    EXPECT_EQ(heard, "secondagain7denied");
}

TEST_F(NativeExtension, NetworkChangesAreToldForGood)
{
    GivePhone();
    // Unlike a request's callbacks, a listener stays after it was called, so it hears both
    // changes.
    MorvaneNativeExtension::OnChangedNetworkStatus.Add(
        &object, [this](const std::string& inType) { heard += inType + " "; });
    native.Initialize("com.game.Main", {});
    EXPECT_EQ(sent.back(), R"({"action":"INITIALIZE", "main_activity_name":"com.game.Main"})");
    Reply(R"({"action":"CHANGED_NETWORK_STATUS","result":{"networkType":"WIFI"}})");
    Reply(R"({"action":"CHANGED_NETWORK_STATUS","result":{"networkType":"MOBILE"}})");
    EXPECT_EQ(heard, "WIFI MOBILE ");
}

TEST_F(NativeExtension, ThePushTokenIsKeptAndNeverLogged)
{
    struct PushService : MrvFcm::MorvanePluginFcm {
        explicit PushService(std::vector<std::string>& outSent) : sent(outSent) {}
        void request(const std::string& inMessage) override { sent.push_back(inMessage); }
        std::vector<std::string>& sent;
    };
    const auto reply = [](std::string inMethod, std::string inText) {
        NativeMessages::Send("MorvaneFcmHandler", inMethod, inText);
        FrameLoop::Step();
    };
    EXPECT_EQ(MrvFcmInit::Regist(), std::nullopt);
    MrvFcm::MorvaneFcmExtension::plugin = std::make_unique<PushService>(sent);
    MrvFcmInit::Prepare();
    // The stored word "Null" counts as no token, so Regist still returns nothing and a token is
    // requested.
    Preferences::Set("MrvFcmInit.PUSH_TOKEN", "Null");
    EXPECT_EQ(MrvFcmInit::Regist(), std::nullopt);
    EXPECT_EQ(sent,
              (std::vector<std::string>{R"({"action":"INITIALIZE"})", R"({"action":"GET_FCM_TOKEN"})"}));

    // Clears earlier lines, so the comparison below covers the error reply alone.
    log.Forget();
    reply("OnFcmResponseError", R"({"action":"GET_FCM_TOKEN","error":{"status":"5","msg":"busy"}})");
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"5 : busy : GET_FCM_TOKEN"});
    reply("OnFcmResponseComplete", R"({"action":"GET_FCM_TOKEN","result":{"registration_id":"secret"}})");
    EXPECT_EQ(MrvFcmInit::Regist(), "secret");
    // The token from the reply was kept, so the second Regist after it needed no new request.
    EXPECT_EQ(sent.size(), 2u);
    for (const std::string& line : log.Lines())
        EXPECT_EQ(line.find("secret"), line.npos);
    // The service refers to the fixture's list and is removed while that list still exists.
    MrvFcm::MorvaneFcmExtension::plugin = nullptr;
}
