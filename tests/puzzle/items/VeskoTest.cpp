#include "app/PlayedGame.h"
#include "base/HeardLog.h"
#include "puzzle/items/InGameItemManager.h"
#include "puzzle/items/vesko/VeskoBomb.h"
#include "puzzle/items/vesko/VeskoPuzzle.h"
#include "server/data/statics/Statics.h"

using namespace GameEnums::EItemType;

namespace {
class Vesko : public PlayedGame {
protected:
    Vesko()
    {
        Start();
        Open();
    }
    void Open()
    {
        answer = "";
        PopupManager::Instance().Show<PopupVesko>(
            {}, Callback<const Hashtable&>::Free([this](const Hashtable& inAnswer) {
                answer = inAnswer.Get<std::string>(PopupVesko::PARAM_KEY_CLICK_BUTTON);
            }));
        FrameLoop::Steps(30);
    }
    static VeskoPuzzle& Grid() { return *Scenes::FindComponent<VeskoPuzzle>(); }

    std::string answer;
};
} // namespace

TEST_F(Vesko, BombsReachWhatIsStillCovered)
{
    const struct {
        int item, cell;
        std::set<int> targets;
    } BOMBS[] = {
        {INGAME_MATCHING_H_4, 10, {9, 10, 12, 13, 14, 15, 16, 17}},
        {INGAME_MATCHING_V_4, 8, {8, 17, 26, 35, 44, 53}},
        {INGAME_MATCHING_2_2, 0, {0, 1, 9}},
        {INGAME_MATCHING_5, 10, {0, 1, 2, 9, 10, 18, 19, 20}},
        {INGAME_CRABOO, 45, {0, 9, 18, 27, 36, 45, 46, 47, 48, 49, 50, 51, 52, 53}},
        {INGAME_MATCHING_6, 10, {}},
        {INGAME_AX, 10, {}},
    };
    Tap("BTN_start");
    Grid().CoverTiles[11] = false;
    for (const auto& bomb : BOMBS)
        EXPECT_EQ(Grid().GetBombTargetIndeces(bomb.cell, bomb.item), bomb.targets) << bomb.item;
}

TEST_F(Vesko, LiesOnlyWhereHeFits)
{
    Statics::Instance().vesko_type_mrv.Fill(
        Json::Parse(R"([{ "id": 1, "img_name": "a_vesko_2x2", "size": "3X2", "data": "1,1,1,\n1,0,1" }])"));
    ServerStatics::VeskoLevelMrv row;
    row.vesko = "vesko_2x2";
    row.bomb = "3:INGAME_CRABOO,3:INGAME_MATCHING_5:2";
    const auto level = PopupVesko::GeneratePuzzleLevelData(row);
    EXPECT_EQ(
        std::vector({level.bombList.at(0).itemId, level.bombList.at(1).itemId, level.bombList[1].count}),
        std::vector({0, 4004, 2}));

    Tap("BTN_start");
    const HeardLog log;
    for (int i = 0; i < 100; ++i)
        Grid().SetVeskoAtRandomIndex(level);
    Grid().SetVesko(33, level);
    Grid().SetVesko(7, level);
    EXPECT_EQ(log.Troubles().size(), 1);
    EXPECT_EQ(Grid().VeskoTiles, VeskoPuzzle::Cells(0b101000000111) << 33);
}

TEST_F(Vesko, ABombSpringsBackAndOnlyQuitLeaves)
{
    Save("vesko-title");
    Tap("BTN_start");
    SceneObject& bomb = Scenes::FindObject("slots")->Child(0).Child(0);
    Input::Press(bomb.GetComponent<Canvas>()->PixelsOf(bomb.rectTransform()).Center());
    FrameLoop::Steps(2);
    Input::Move({500, 300});
    FrameLoop::Steps(2);
    EXPECT_LT(bomb.rectTransform().AnchoredPosition().x, -300);
    Save("vesko-grid");
    Input::Release();
    FrameLoop::Steps(20);
    EXPECT_EQ(bomb.rectTransform().AnchoredPosition(), Vec2());

    for (const char* button : {"BTN_no", "BTN_yes"}) {
        EXPECT_EQ(answer, "");
        PopupManager::Instance().OnAndroidBackButton();
        FrameLoop::Steps(30);
        Tap(button);
    }
    EXPECT_EQ(answer, "Close");
}

TEST_F(Vesko, WhatWasFoundIsGivenByTheServer)
{
    Tap("BTN_start");
    const int cash = ServerModel::Instance().user_attr->cash;
    Grid().OnResult(true, std::vector<std::string>{"1", "2", "1"});
    RunUntil([&] { return answer == "Close"; });
    EXPECT_EQ(ServerModel::Instance().user_attr->cash, cash + 20);
    EXPECT_EQ(InGameItemManager::GetOwnedCount(INGAME_AX), 3);
}

// The server has heard of the second, but not of the first.
TEST_F(Vesko, WhatWasFoundWhenNobodyAnsweredComesWithTheNextGame)
{
    using enum GameServerHost::ETrouble;
    const int cash = ServerModel::Instance().user_attr->cash;
    for (const auto& [trouble, reward] : {std::pair{LOST, "1"}, {BROKEN_OFF, "2"}}) {
        Tap("BTN_start");
        host.Expect(trouble);
        Grid().OnResult(true, std::vector<std::string>{reward});
        Tap("BTN_no");
        RunUntil([&] { return answer == "Close"; });
        Open();
        RunUntil([] { return !Services.IsLoading(); });
    }
    EXPECT_EQ(ServerModel::Instance().user_attr->cash, cash + 20);
    EXPECT_EQ(InGameItemManager::GetOwnedCount(INGAME_AX), 3);
}
