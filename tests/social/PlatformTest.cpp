#include "PlayedFriends.h"
#include "social/friends/FriendManager.h"
#include "social/friends/KakaoFriendController.h"
#include "social/mailbox/MessageInfo.h"
#include "social/messenger/MessengerLine.h"
#include "social/platform/KakaoUsers.h"
#include "social/platform/SNSKakao.h"

namespace {
/// The messenger alone, without the title.
class Platform : public PlayedFriends, public Tracked {
protected:
    Platform()
    {
        SNS::SetPlatform(SNS::EPlatform::KAKAO);
        SNS::Instance->OnLogin.Add(this, [this] { heard += "login "; });
        SNS::Instance->OnLogout.Add(this, [this] { heard += "logout "; });
        SNS::Instance->OnError.Add(this,
                                   [this](int inCode, auto&) { heard += std::to_string(inCode) + " "; });
    }
    std::string Hear(void (SNS::IData::*inCall)())
    {
        heard = "";
        (*SNS::Instance.*inCall)();
        EXPECT_EQ(heard, "");
        while (heard.empty())
            FrameLoop::Step();
        return heard;
    }
    int Send(const KGKakaoProfile* inTo)
    {
        std::optional<int> code;
        SNS::Instance->SendGameMessage({this, [&](bool, int inCode, auto&) { code = inCode; }}, inTo, "5812");
        while (!code)
            FrameLoop::Step();
        return *code;
    }

    std::string heard;
};

using Friends = PlayedFriends;
} // namespace

TEST_F(Platform, EveryFailureIsHeard)
{
    host.ExpectMessenger(ETrouble::LOST);
    EXPECT_EQ(Hear(&SNS::IData::Initialize), "1001 ");
    EXPECT_EQ(Hear(&SNS::IData::Initialize), "logout ");
    EXPECT_EQ(Send(nullptr), 3002);
    host.ExpectMessenger(ETrouble::DECLINED, 500);
    EXPECT_EQ(Hear(&SNS::IData::LoginAsGuest), "500 login ");
    EXPECT_FALSE(SNS::Instance->isLogin() || SNS::Instance->isGuest());
    EXPECT_EQ(Hear(&SNS::IData::Login), "login ");

    KGKakaoProfile owl;
    owl.serviceUserId = 108;
    EXPECT_EQ(Send(&owl), 7101);
    EXPECT_TRUE(SNS::Instance->isLogin());
    const Kept<float> timeout{MessengerLine::TIMEOUT};
    MessengerLine::TIMEOUT = 0.05f;
    host.ExpectMessenger(ETrouble::LATE);
    EXPECT_EQ(Send(&owl), 1001);
    EXPECT_EQ(SNS::Instance->status(), SNS::EStatus::ERROR);
}

TEST_F(Platform, NicknamesKeepSevenCharactersThatCanBeShown)
{
    for (const auto& [given, kept] :
         {std::pair{"가나다abc🐻xyz", "가나다abcx"}, {"🐻熊", "..."}, {"Amy", "Amy"}}) {
        KakaoFriend who;
        who.ImportFromJSON(Json().Set("nickname", given));
        EXPECT_EQ(who.nickname(), kept);
    }
}

TEST_F(Friends, StandInTheirOrder)
{
    Start();
    const auto at = [&](const char* inId) -> ServerDatas::Friend& { return *model.friend_set.Find(inId); };
    const auto order = [](FriendManager::ESortingType inSorting) {
        std::string ids;
        for (const auto* who : FriendManager::GetHeartSendFriends(inSorting))
            ids += who->platform_id.back();
        return ids;
    };
    at("101").heart_snd_tm.Edit() = Text::FromNumber(Services.ServerNow() - 60'000);
    at("102").heart_snd_tm.Edit() = Text::FromNumber(Services.ServerNow() - 600'000);
    at("106").closeness_pt = 9;
    at("105").closeness_pt = 5;
    KakaoFriendController::Instance().GetKakaoFriend("104")->set_nickname("가나");
    EXPECT_EQ(order(FriendManager::ESortingType::friendly), "65347218");
    EXPECT_EQ(order(FriendManager::ESortingType::namely), "47356218");
    EXPECT_EQ(at("104").GetStageNumber(), 27);
}

TEST_F(Friends, MailSaysHowLongItStays)
{
    setenv("LC_ALL", "en_US", true);
    Start();
    constexpr int DAY = 86'400;
    for (const auto& [left, text] : {std::pair{DAY + 3 * 3600, "01 d left"},
                                     {19 * 3600 + 900, "19 h left"},
                                     {170, "02 min left"},
                                     {-5, "00 s left"}}) {
        ServerDatas::Message gift;
        gift.m_type = 57;
        gift.tm = Text::FromNumber(Services.ServerNow() + (left - 30 * DAY) * 1000.0);
        EXPECT_EQ(MessageInfo(gift).RemainTime(), text);
    }
}

// Two homes take turns at one server.
TEST_F(Friends, TwoPlayersSendEachOtherAHeart)
{
    const auto changeHome = [&](const std::string& inSession) {
        const std::string before = *Disk::Read(MessengerLine::SessionFile());
        Disk::Write(MessengerLine::SessionFile(), inSession);
        AppManager::GoToTitle(false);
        PassTitle();
        OpenBox();
        return before;
    };
    const auto sendToTheOther = [&] {
        Touch("BTN_tab_heartSend");
        Touch("BTN_namely");
        Touch("BTN_base_normal", CellAt<FriendCell>(7));
        SendBy("BTN_heartSend_enable");
        EXPECT_TRUE(HasToast("INDICATOR_SEND_HEART_ONLY", "Cub .*"));
    };
    Start();
    const std::string first = changeHome("{}");
    sendToTheOther();
    const std::string second = changeHome(first);
    EXPECT_EQ(Count(EMessageType::HEART_SEND), 3);
    sendToTheOther();
    changeHome(second);
    EXPECT_EQ(Count(EMessageType::HEART_SEND), 3);
}
