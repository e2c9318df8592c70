#include "app/popups/SimplePopup.h"
#include "base/HeardLog.h"
#include "engine/draw/SpriteRenderer.h"
#include "payment/PopupCashShop.h"
#include "server/data/statics/Statics.h"
#include "standin/server/PlayerCall.h"
#include "ui/MRVBaseTableView.h"
#include "worldmap/PlayedTown.h"
#include "worldmap/hud/WorldMapUI.h"
#include "worldmap/map/MapData.h"
#include "worldmap/skins/PopupChangeSkin.h"

class TownThings : public PlayedTown {
protected:
    static int BlockedCells()
    {
        int count = 0;
        Things().Grid().ForEach(
            [&](GridNode* inNode, int, int) { count += inNode && inNode->blockingWeight > 0; });
        return count;
    }
    const Callback<> counted = Callback<>::Free([this] { ++calls; });
    int calls = 0;
};

TEST_F(TownThings, WhatIsBuiltBlocksTheWayUntilItIsRemovedForGood)
{
    const int before = BlockedCells();
    LookAt(Town().Map().StructureList.Find(std::string("TENT"))->WorldRect().Center());
    Things().CreateObject("TENT", "Wake_1", 0, counted);
    EXPECT_GT(BlockedCells(), before);
    FrameLoop::Steps(20);
    EXPECT_EQ(calls, 0) << "it is still waking";
    RunUntil([&] { return calls == 1; });

    for (const char* animation : {"Remove_1", "NoSuchState"}) {
        Things().CreateObject("TENT", "Idle_1", 0, {});
        Things().RemoveObject("TENT", animation, counted);
        FrameLoop::Steps(200);
        EXPECT_FALSE(Things().GetObject("TENT"));
        EXPECT_EQ(BlockedCells(), before);
    }
    EXPECT_EQ(calls, 3);

    Things().RemoveObject("MAILBOX", "Remove_1", counted);
    RunUntil([&] { return calls == 4; });
    LookAt(Town().Map().StructureList.Find(std::string("MAILBOX"))->WorldRect().Center());
    EXPECT_FALSE(Things().GetObject("MAILBOX"));
}

// Their first half comes while there is nothing yet.
TEST_F(TownThings, WhatGrowsFromNothingCastsNoShadowBeforeItIsSeen)
{
    for (const char* id : {"CARROT_FIELD", "SANDCASTLE"}) {
        LookAt(Town().Map().StructureList.Find(std::string(id))->WorldRect().Center());
        Things().CreateObject(id, "Mend_1", 0, {});
        const auto look = Things().GetObject(id)->sceneObject().FindAnywhere("look");
        const auto isSeen = [&](const char* inPart) { return look->Find(inPart)->IsActive(); };
        int framesOfShadowAlone = 0;
        for (int frame = 0; frame < 120; ++frame) {
            FrameLoop::Step();
            framesOfShadowAlone += isSeen("shadow") && !isSeen("half") && !isSeen("awake");
        }
        EXPECT_EQ(framesOfShadowAlone, 0) << id;
        EXPECT_TRUE(isSeen("half"));
    }
}

// Also when it was still waking.
TEST_F(TownThings, WhatHasNoStateForItsEndFadesOut)
{
    LookAt(Town().Map().StructureList.Find(std::string("TENT"))->WorldRect().Center());
    Things().CreateObject("TENT", "Wake_1", 0, Callback<>::Free([] {}));
    FrameLoop::Steps(5);
    Things().RemoveObject("TENT", "NoSuchState", counted);
    FrameLoop::Steps(50);
    EXPECT_EQ(calls, 0);
    FrameLoop::Steps(20);
    EXPECT_EQ(calls, 1);
}

// Two scenes, or two events of one, may want the same thing at once. The later has its way, and the town
// would stay locked if the earlier went on waiting.
TEST_F(TownThings, EverybodyWhoWaitsForAThingIsToldAlsoWhenAnotherTakesItOver)
{
    LookAt(Town().Map().StructureList.Find(std::string("TENT"))->WorldRect().Center());
    constexpr const char *BUILD = "Wake_1", *REMOVE = "Remove_1", *FADE = "NoSuchState";
    const auto begin = [](const char* inAnimation, Callback<> inCallback) {
        if (inAnimation == BUILD)
            Things().CreateObject("TENT", BUILD, 0, inCallback);
        else
            Things().RemoveObject("TENT", inAnimation, inCallback);
    };
    const auto expectAfter = [&](int inCalls, bool inStands) {
        RunUntil([&] { return calls >= inCalls; });
        FrameLoop::Steps(90);
        EXPECT_EQ(calls, inCalls);
        const auto tent = Things().GetObject("TENT");
        ASSERT_EQ(bool(tent), inStands);
        if (tent) {
            EXPECT_EQ(tent->sceneObject().GetComponentBelow<SpriteRenderer>()->GetColor().a, 1);
        }
    };
    for (const char* earlier : {BUILD, REMOVE, FADE})
        for (const char* later : {BUILD, REMOVE, FADE}) {
            SCOPED_TRACE(Text::Format("{0}, then {1}", earlier, later));
            calls = 0;
            Things().CreateObject("TENT", "Idle_1", 0, {});
            begin(earlier, counted);
            FrameLoop::Steps(10);
            begin(later, counted);
            expectAfter(2, later == BUILD);
        }

    // The earlier one goes on with the same thing as soon as he is told.
    calls = 0;
    begin(BUILD, Callback<>::Free([&] { begin(BUILD, counted); }));
    begin(REMOVE, counted);
    expectAfter(2, true);
}

TEST_F(TownThings, WhatCantBeShownIsReportedOnceAndKeepsNobodyWaiting)
{
    auto& map = const_cast<MapData&>(Town().Map());
    map.StructureList["TENT"] = StructureData(Json::Parse(
        R"({"name":"TENT", "resource_name":"NoSuchBody", "index":{"x":500,"y":-7},
            "areas":[{"names":["Idle_1"], "indexes":[{"x":0,"y":0}]}]})"));
    const HeardLog log;
    Things().CreateObject("TENT", "Wake_1", 0, counted);
    Things().CreateObject("TENT", "Idle_1", 0, counted);
    EXPECT_EQ(log.Troubles().size(), 2u) << "off the map, and without a body";
    Things().CreateObject("NO_SUCH_ROW", "Wake_1", 0, counted);
    Things().RemoveObject("TENT", "Remove_1", counted);
    Things().RemoveObject("TENT", "Remove_1", counted);
    EXPECT_EQ(calls, 5);
}

TEST_F(TownThings, AnAreaIsDarkUntilItOpens)
{
    const auto colour = [] {
        return Things().GetObject("KIOSK")->sceneObject().GetComponentBelow<SpriteRenderer>()->GetColor().r;
    };
    PixelOf("KIOSK");
    Save("town-closed");
    EXPECT_EQ(colour(), 0.5f);
    EXPECT_FALSE(Things().CheckArea(60, 42));
    Things().OpenArea(2);
    EXPECT_EQ(colour(), 1);
    EXPECT_TRUE(Things().CheckArea(60, 42));
    EXPECT_FALSE(Things().CheckArea(119, 119)) << "the rim";
    Save("town-open");
}

TEST_F(TownThings, ATapTogglesAHouse)
{
    Save("town");
    const Vec2 pixel = PixelOf("HOUSE");
    for (const char* state : {"T_Idle_1", "Idle_1"}) {
        Hold(pixel, 3);
        EXPECT_EQ(Things().GetObject("HOUSE")->CurrentAniId(), state);
        FrameLoop::Steps(30);
    }
}

TEST_F(TownThings, AFaultySubscriberStopsNobodyElse)
{
    const Tracked owner;
    const HeardLog log;
    Town().Updater.Add(&owner, [](float) { throw std::runtime_error("stumbled"); });
    Town().Updater.Add(&owner, [this](float) { ++calls; });
    FrameLoop::Step();
    EXPECT_EQ(calls, 1);
}

// ---- Skins

/// The flower beds stand, with tulips.
class TownSkins : public TownThings {
protected:
    TownSkins()
    {
        Json beds;
        for (const auto& [id, row] : Statics::Instance().world_structure)
            if (row.selection_group_id == "FLOWERS")
                beds.At(bed = id).Set("enable", true).Set("animation", "Idle_1");
        host.Server().Administer(model.user_id(), [](const PlayerCall& inCall) { inCall.Give("1:0:400"); });
        Send({Server::structure_set(beds), Server::skin_buySkin("FLOWERS_TULIPS", false),
              Server::userAttr_heart_decr(1, false)});
        LookAt(Town().Map().StructureList.Find(bed)->WorldRect().Center());
    }
    void TryOn(int inSkin)
    {
        Hold(PixelOf(bed), 40);
        ASSERT_TRUE(Town().IsSkinSelectionActive());
        FrameLoop::Steps(70);
        for (const auto& cell : Scenes::FindComponents<MRVBaseTableViewCell>())
            if (cell->sceneObject().IsActive() && cell->cellIndex == inSkin)
                cell->sceneObject().SetName("wanted");
        Tap("wanted");
        Scenes::FindObject("wanted")->SetName("cell");
        EXPECT_EQ(Layer(), inSkin);
    }
    /// When all is over.
    void ExpectWorn(int inSkin)
    {
        RunUntil([] {
            return !Town().IsSkinSelectionActive() && WorldTouchController::Instance()->TouchEnable();
        });
        FrameLoop::Steps(150);
        EXPECT_EQ(Layer(), inSkin);
        EXPECT_EQ(Things().GetObject(bed)->CurrentAniId(), "Idle_1");
    }
    int Layer() const { return Things().GetObject(bed)->CurrentLayer(); }

    std::string bed;
};

TEST_F(TownSkins, OneThatIsBoughtIsPaidOnceAndWornAfterARestart)
{
    const int cash = model.user_attr->cash;
    Input::Press(PixelOf(bed));
    FrameLoop::Steps(22);
    Save("town-long-press");
    Input::Release();
    FrameLoop::Steps(2);
    EXPECT_FALSE(Town().IsSkinSelectionActive());

    for (const int skin : {2, 0, 2}) {
        TryOn(skin);
        Save("town-skins");
        Tap("BTN_ok");
        ExpectWorn(skin);
    }
    EXPECT_EQ(model.user_attr->cash, cash - 150);
    EXPECT_TRUE(Town().worldMapUI().isTopUIShowing());
    Start();
    ExpectWorn(2);
}

// The server has done it, but the answer got lost, and then perhaps those that tell how things are.
TEST_F(TownSkins, OneWhoseAnswerGotLostIsPaidOnceAndWorn)
{
    const struct {
        int skin, price;
        bool isSilentForLong;
    } CASES[] = {{1, 150, false}, {0, 0, false}, {2, 150, true}};
    for (const auto& [skin, price, isSilentForLong] : CASES) {
        SCOPED_TRACE(skin);
        const int cash = model.user_attr->cash;
        TryOn(skin);
        for (int lost = 0; lost < (isSilentForLong ? 3 : 1); ++lost)
            host.Expect(ETrouble::BROKEN_OFF);
        Tap("BTN_ok");
        Tap("BTN_no");
        if (isSilentForLong) {
            Tap("BTN_no");
            Tap("BTN_ok");
        }
        ExpectWorn(skin);
        EXPECT_EQ(model.user_attr->cash, cash - price);
    }
}

// The coins are known to be gone, and the skin isn't known to have come.
TEST_F(TownSkins, OneThatHasTakenTheLastCoinsCanBeAskedForAgain)
{
    host.Server().Administer(model.user_id(),
                             [this](const PlayerCall& inCall) { inCall.Pay(model.user_attr->cash - 150); });
    Send({Server::userAttr()});
    TryOn(1);
    for (const ETrouble trouble : {ETrouble::BROKEN_OFF, ETrouble::NONE, ETrouble::BROKEN_OFF})
        host.Expect(trouble);
    for (const char* button : {"BTN_ok", "BTN_no", "BTN_no", "BTN_ok"})
        Tap(button);
    ExpectWorn(1);
    EXPECT_EQ(model.user_attr->cash, 0);
}

TEST_F(TownSkins, WhoCancelsOrCantPayKeepsTheOldOne)
{
    TryOn(1);
    PressBack();
    ExpectWorn(0);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());

    TryOn(1);
    host.Expect(ETrouble::DECLINED);
    Tap("BTN_ok");
    GoOnUntil([] { return !Services.IsLoading() && PopupManager::Instance().hasNoPopup(); });
    Tap("BTN_cancel");
    RunUntil([] { return !Town().IsSkinSelectionActive(); });
    const int worn = Layer();
    EXPECT_EQ(worn == 1,
              model.structure_skins_set.Find(std::string("FLOWERS"))->HasSkin("FLOWERS_SUNFLOWERS"));
    ExpectWorn(worn);

    ServerModel::Instance().user_attr.Edit().cash = 149;
    TryOn(2);
    Tap("BTN_ok");
    RunUntil([] { return PopupManager::Instance().GetPopup<PopupCashShop>(); });
    ExpectWorn(worn);
}

// The server may ask at any time whether to try again.
TEST_F(TownSkins, ADialogLeavesTheWayToTheButtonsFree)
{
    TryOn(1);
    SimplePopup::Alert("");
    FrameLoop::Steps(60);
    PressBack();
    FrameLoop::Steps(60);
    EXPECT_TRUE(PopupManager::Instance().hasNoPopup());
    EXPECT_FALSE(Town().worldMapUI().isBottomUIShowing());
    Tap("BTN_cancel");
    ExpectWorn(0);
    EXPECT_TRUE(Town().worldMapUI().isBottomUIShowing());
}

TEST_F(TownSkins, AGroupThatIsntThereOpensNothing)
{
    for (const char* group : {"LANTERNS", "HOUSE"}) {
        std::optional<std::string> answer;
        Publish(MessageWorldMapUI::MessagePlaySkinSelection{
            group, Callback<const std::string&>::Free([&](auto& inSkin) { answer = inSkin; }), true});
        EXPECT_EQ(answer, "");
        EXPECT_FALSE(Town().IsSkinSelectionActive());
    }
}

TEST_F(TownSkins, ThePopupAnswersWithTheChoice)
{
    using EParam = PopupChangeSkin::EParam;
    Hashtable answer;
    PopupManager::Instance().Show<PopupChangeSkin>(
        {}, Callback<const Hashtable&>::Free([&](auto& inAnswer) { answer = inAnswer; }),
        {{EParam::S_TARGET_GROUP_ID, "FLOWERS"}});
    FrameLoop::Steps(30);
    Tap("skins/2");
    Save("town-skin-popup");
    Tap("BtnYes");
    EXPECT_EQ(answer.Get<std::string>(EParam::S_SKIN_NAME), "FLOWERS_SUNFLOWERS");
    EXPECT_EQ(Layer(), 1);
}
