#include "tools/test/SmallTesters.h"
#include "app/PlayedGame.h"
#include "app/startup/StartUp.h"
#include "base/HeardLog.h"
#include "engine/interface/Label.h"
#include "tools/test/TestUser.h"

TEST(TestUser, SpeaksAsTheMessengerDoes)
{
    const HeardLog log;
    TestUser& user = TestUser::Instance();
    const Kept kept(user);
    EXPECT_EQ((*TestUser::GetLocalUser())["me"]["isAllowedMessage"].Text(), "1");
    const Json friends = *TestUser::GetFriendsList();
    EXPECT_EQ(
        friends["recommendedInvitableFriends"].Items().at(0).ToText(),
        R"({"serviceUserId":"9004", "nickname":"Pip", "isAllowedMessage":"True", "thumbnailImageUrl":""})");
    EXPECT_EQ(friends["registeredFriends"].Items().at(1)["isAllowedMessage"].Text(), "False");

    user.platform = SNS::EPlatform::LINE;
    EXPECT_EQ(TestUser::GetLocalUser()->ToText() + TestUser::GetFriendsList()->ToText(), "{}{}");
    user.enabled = false;
    EXPECT_FALSE(TestUser::GetLocalUser() || TestUser::GetFriendsList());
    EXPECT_EQ(log.Troubles().size(), 2u);
}

class SmallTesters : public PlayedGame {
protected:
    static void Press(int inButton, std::string_view inAnswer)
    {
        Tap("BTN_" + std::to_string(inButton));
        RunUntilPrinted(inAnswer);
    }
    static const std::string& Printed()
    {
        return Scenes::FindObject("m_Log")->GetComponent<Label>()->GetText();
    }
    static void RunUntilPrinted(std::string_view inText)
    {
        RunUntil([=] { return Printed().find(inText) != std::string::npos; });
    }

    void UsePlatformSample()
    {
        StartUp::LoadLocalTables();
        Scenes::Load("PlatformSample");
        FrameLoop::Steps(2);
        Press(9, "MrvLog.Logger.Init True\nShowMessageBlockKakao\nNot Kakao\n");
        Press(2, "=> coins_1\n");
        Tap("BTN_3");
        Tap("BTN_cancel");
        RunUntilPrinted("=> False\n");
        EXPECT_TRUE(Printed().ends_with("=> False\n"));
        Tap("BTN_3");
        Tap("BTN_pay");
        RunUntilPrinted("=> signed_data : {");
        Tap("BTN_5");
        EXPECT_TRUE(device.notifications.empty());
        Tap("BTN_5");
        EXPECT_EQ(device.notifications[0]["title"].Text(), "TITLE");
        Press(6, "On Logout");
        Press(7, "[SNS] Completed login!\nFriendList Count : ");
        Press(9, "before - allowedMessage True");
        Tap("BTN_yes");
        RunUntilPrinted("after2 - allowedMessage False");
        Save("tester-plugins");
    }
};

// In a process of its own: the sample takes the log over for good.
TEST_F(SmallTesters, ThePlatformSamplePrintsWhatEachServiceAnswers)
{
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT((UsePlatformSample(), std::fputs(Printed().c_str(), stderr), std::_Exit(HasFailure())),
                testing::ExitedWithCode(0), "");
}

TEST_F(SmallTesters, TheAnimationTesterTellsTheEndOfItsState)
{
    const HeardLog log;
    Scenes::Load("AnimationTester");
    FrameLoop::Steps(50);
    EXPECT_TRUE(log.Lines().back().ends_with("RepairEnd_1"));
    FrameLoop::Steps(20);
    EXPECT_EQ(log.Lines().back(), "Animation End");
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}
