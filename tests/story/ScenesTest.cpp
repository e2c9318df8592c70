#include "LongRun.h"
#include "app/popups/settings/PopupSetting.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "events/EventController.h"
#include "story/PlayedStory.h"
#include "story/talk/PopupEventDialogue.h"
#include "story/talk/PopupTalkBox.h"
#include "worldmap/map/MapData.h"
#include "worldmap/map/TownAssets.h"
#include <malloc.h>

class TownScenes : public PlayedStory {
protected:
    static bool IsAnyFriendBusy()
    {
        return std::ranges::any_of(std::array{"CHAR_POKKO", "CHAR_BRUMBLE", "CHAR_TUNDO"},
                                   [](auto inId) { return Life().HasCharacterPlayingEventScirpt(inId); });
    }
};

TEST_F(TownScenes, EveryScriptLoadsAndNamesOnlyWhatExists)
{
    JumpTo("AREA02_LAST_LETTER");
    LuaState& lua = *MRVLuaStateManager::Instance().Script();
    Write(
        "function Names() local all = {} for name in pairs(ScriptSet) do all[name] = true end return all end "
        // The scenes of the town's own life are put together by chance, so a hundred of each are looked at.
        "function EventsOf(name) local all = {} for _ = 1, name:find '^AREA' and 1 or 100 do "
        "BeginEvent(name) ScriptSet[name].script_start() ScriptSet[name].RunCompiledScript() "
        "table.move(Events, 1, #Events, #all + 1, all) end return all end");
    const LuaValue names = lua.Call({"Names"});
    std::vector<std::string> called = {"first_enterance", "pc_idle_script"};
    for (const auto& [id, row] : Statics::Instance().mission)
        std::ranges::copy(row.ScriptNames(), std::back_inserter(called));
    for (const auto& [id, row] : Statics::Instance().character)
        called.insert(called.end(),
                      {row.click_script_names, row.IsIdleScriptNull() ? called[0] : row.idle_script_names});
    for (const auto& [id, entry] : Town().Map().StructureList)
        for (const auto& [state, script] : entry.ScriptData)
            called.push_back(script.ScriptName);
    for (const std::string& name : called)
        EXPECT_FALSE(names[name].IsNil()) << name;

    std::set<std::string> kinds;
    for (const auto& [key, isThere] : names.Members()) {
        const std::string& name = *key.Text();
        EXPECT_TRUE(Life().LoadEventFromPackage(name)) << name;
        std::string picture;
        for (const LuaValue& event : lua.Call({"EventsOf"}, name).Items()) {
            const std::string& kind = *kinds.insert(*event["eventFunctionName"].Text()).first;
            const EventParameters p(event["events"]);
            if (p.Contains("ContentsName") && p.Convert("BubbleType") != "Emotion") {
                for (const std::string& line : Text::Split(p.Convert("ContentsName"), ','))
                    EXPECT_TRUE(Services.LocaleText(line)) << line;
            }
            if (kind.starts_with("TalkBox")) {
                const std::string before = std::exchange(picture, p.Convert("Background"));
                EXPECT_TRUE(picture == before || Text::Split(picture, ':')[0] != Text::Split(before, ':')[0])
                    << name << " shows " << before << " twice";
            }
            if (p.Contains("GroupName")) {
                EXPECT_TRUE(Statics::Instance().world_structure.First([&](auto& inRow) {
                    return inRow.selection_group_id == p.Convert("GroupName");
                })) << name;
            }
            if (const std::string target = p.Convert("TargetName"); !target.empty()) {
                EXPECT_TRUE(Friend(target) || Things().GetObject(target)) << name << " " << target;
            }
            if (kind == "DecoUpdater") {
                const auto thing = TownAssets::GetTemplate("instance_objects", p.Convert("DecoName"));
                EXPECT_TRUE(thing &&
                            thing->GetComponentBelow<Figure>()->HasAnimation(p.Convert("AnimationName")))
                    << name << " has no prop " << p.Convert("AnimationName");
            }
            if (kind == "ActorMoving") {
                const Vec2 cell = p.Convert("IndexGrid", Vec2());
                EXPECT_TRUE(Things().GetTile(int(cell.x), int(cell.y))->walkable)
                    << name << " " << p.Convert("IndexGrid");
            }
        }
    }
    EXPECT_EQ(kinds.size(), ScriptEventKind::All().size() - 2) << "all but the two that never end";
}

TEST_F(TownScenes, ANewSceneTakesItsActorsAndATapDoesNotRepeatItself)
{
    JumpTo("AREA01_LETTERS");
    Life().StopIdleEvent();
    std::vector<bool> ends;
    const Callback<bool> note(&Town(), [&](bool inIsComplete) { ends.push_back(inIsComplete); });
    EXPECT_TRUE(Life().PlayScriptEvent(note, "AT_SCHOOL", false));
    EXPECT_FALSE(Life().PlayScriptEvent({}, "AT_SCHOOL", false));
    Life().PlayCharacterClickEvent("CHAR_POKKO");
    EXPECT_EQ(ends, std::vector{false});
    EXPECT_FALSE(Life().HasCharacterPlayingEventScirpt("CHAR_BRUMBLE"));
    Friend("CHAR_TUNDO")->fixedStatus = true;
    EXPECT_FALSE(Life().PlayScriptEvent({}, "AT_SLIDE", true));
    EXPECT_TRUE(Life().HasCharacterPlayingEventScirpt("CHAR_POKKO"));
}

TEST_F(TownScenes, WhoIsLeftBehindInASceneEndsWhatHeDoesAndRests)
{
    JumpTo("AREA01_LETTERS");
    Life().StopIdleEvent();
    Write("scene 'T' { together { Pokko:plays('dance1', 2), Brumble:plays('dance1', 2) } }");
    Life().PlayScriptEvent({}, "T", true);
    FrameLoop::Steps(10);
    Life().PlayCharacterClickEvent("CHAR_POKKO");
    const auto& brumble = *Friend("CHAR_BRUMBLE")->sceneObject().GetComponentBelow<Figure>();
    EXPECT_EQ(brumble.AnimationName(), "dance1");
    FrameLoop::Steps(180);
    EXPECT_TRUE(brumble.AnimationName().starts_with("idle")) << brumble.AnimationName();
}

TEST_F(TownScenes, WhoHasNoCellAtAPlaceIsNamed)
{
    Write("Places.WELL = { at = '60,70' } scene 'T' { Pokko:walks 'WELL' }");
    const HeardLog log;
    EXPECT_FALSE(Life().LoadEventFromPackage("T"));
    EXPECT_NE(log.Troubles()[0].find("POKKO has no cell at WELL"), std::string::npos) << log.Troubles()[0];
}

// The town asks for its scenes again in each frame, and an error takes as long as half a frame to tell.
TEST_F(TownScenes, AFaultIsToldOnceAndNotInEachFrame)
{
    JumpTo("AREA01_LETTERS");
    Write("for name, scene in pairs(ScriptSet) do scene.RunCompiledScript = function() error 'torn' end end");
    Life().StopIdleEvent();
    Life().StartIdleEvent();
    const HeardLog log;
    FrameLoop::Steps(600);
    std::map<std::string, int> times;
    for (const std::string& line : log.Troubles())
        ++times[line];
    EXPECT_GT(times.size(), 0u);
    for (const auto& [line, count] : times)
        EXPECT_EQ(count, 1) << line;
}

TEST_F(TownScenes, OneThatWaitsForWhatHasGoneGoesOn)
{
    JumpTo("AREA01_LETTERS");
    Life().StopIdleEvent();
    for (const char* steps : {
             "Pokko:leaves(), Pokko:plays('cheer1', 2)",
             "together { Brumble:does('ActorAnimation', { Animations = 'cheer1:99:NONE,jump1:99:NONE' }), "
             "Brumble:leaves() }",
             "effect('Dust', '60,70'), "
             "together { event 'ParticleMoving' { CustumeId = 'Dust', Duration = 999 }, stop 'Dust' }",
             "together { event 'ObjectForceMoving' { ObjectName = 'SHOP', Time = 999 }, "
             "event 'UpdateObject' { ObjectName = 'SHOP', EventType = 'Remove' } }",
             "together { event 'UpdateObject' { ObjectName = 'SHOP', EventType = 'Update' }, "
             "event 'UpdateObject' { ObjectName = 'SHOP', EventType = 'Remove' } }",
             "together { event 'CameraFade' { Duration = 999 }, event 'CameraFade' { FadeType = 'In' } }",
             "together { later(), later() }",
         }) {
        Write(Text::Format("ScriptSet.T = nil; scene 'T' {{ {0} }}", steps));
        bool isOver = false;
        Life().PlayScriptEvent({&Town(), [&](bool inIsComplete) { isOver = inIsComplete; }}, "T", true);
        for (int frame = 0; frame < 600 && !isOver; ++frame)
            FrameLoop::Step();
        EXPECT_TRUE(isOver) << steps;
    }
}

// The earlier event lets the structure rest at its end, which would cut the other one's animation short.
TEST_F(TownScenes, AStructureThatAnotherEventTakesOverPlaysForThatOne)
{
    JumpTo("AREA01_LETTERS");
    Life().StopIdleEvent();
    Write("scene 'T' { look 'SHOP', together { build 'SHOP', remove 'SHOP' } }");
    Life().PlayScriptEvent({}, "T", true);
    const auto shop = Things().GetObject("SHOP");
    RunUntil([&] { return !shop || shop->AnimatorIsPlaying("Remove_1"); });
    EXPECT_TRUE(shop);
}

// Ten minutes without a finger on the town.
TEST_F(TownScenes, WhereverAMissionLeavesTheViewEachFriendKeepsBusyInIt)
{
    const auto watch = [this](const std::string& inMission) {
        Play(inMission, [] { Runner().SetFastFoward(true), GoOn(); });
        RunUntil([] { return GoOn(), PopupManager::Instance().hasNoPopup(); });
        constexpr int MINUTES = 10, FRAMES = MINUTES * 60 * 10;
        struct Day {
            int deeds = 0;
            bool isBusy = false;
        };
        std::map<std::string, Day> days;
        int framesInView = 0;
        Clock::FixDelta(0.1f);
        for (int frame = 0; frame < FRAMES; ++frame) {
            FrameLoop::Step();
            for (const auto& [id, who] : Town().CharacterManager()->CharacterObjectList()) {
                if (!who->IsEnable())
                    continue; // Rusty is away with the letters.
                Day& day = days[id];
                const std::string& motion = who->sceneObject().GetComponentBelow<Figure>()->AnimationName();
                const bool isBusy = !motion.starts_with("idle") || motion.starts_with("idle2");
                day.deeds += isBusy && !day.isBusy;
                day.isBusy = isBusy;
                framesInView += View().CameraRect(1).Contains(who->transform().Position().XY());
            }
        }
        Clock::FixDelta(1 / 60.0f);
        for (const auto& [id, day] : days)
            EXPECT_GE(day.deeds, MINUTES / 2) << id << " after " << inMission;
        EXPECT_GT(framesInView, FRAMES * int(days.size()) * 3 / 4) << inMission;
    };
    for (const char* mission : OPENING)
        watch(mission);
    for (int left = Rounds(0, 99); left > 0 && !NextMission().empty(); --left)
        watch(NextMission());
}

// Nothing else does once the list of missions no longer opens by itself.
TEST_F(TownScenes, TillyTellsOnceAfterEachStageWhatWaitsForThePlayer)
{
    JumpTo("AREA01_TENT");
    const std::string stars = *Services.LocaleText("IDLE_TILLY_7_TILLY"),
                      butterflies = *Services.LocaleText("IDLE_TILLY_8_TILLY");
    const struct {
        int stars, butterflies, trades;
        std::vector<std::string> told;
    } CASES[] = {{0, 14, 0, {}},
                 {1, 14, 0, {stars}},
                 {0, 15, 3, {butterflies}},
                 {4, 28, 3, {stars, butterflies}},
                 // No more today.
                 {0, 28, 4, {}}};
    for (const auto& each : CASES) {
        host.Server().Administer(Services.UserId(), [&](const PlayerCall& inCall) {
            auto attr = inCall.player.Get<ServerDatas::UserAttr>("user_attr");
            attr.star = each.stars - 1;
            inCall.player.Keep(attr, "user_attr");
        });
        SkipTo(model.currentStage() + 1); // It brings a star.
        ASSERT_EQ(model.user_attr->star, each.stars);
        Send({Server::event_update_event_progress("butterflies", 1, std::to_string(each.butterflies)),
              Server::userflag_update(WaffleTrade::TRADES_FLAG, std::to_string(each.trades))});
        Life().StopIdleEvent();
        Town().CloseAllCharacterBubbles();
        Life().StartIdleEvent();
        std::vector<std::string> told;
        std::string before;
        for (int frame = 0; frame < 60 * 60; ++frame) {
            FrameLoop::Step();
            std::string said;
            for (const auto& label : Town().BubbleUITransform()->GetComponentsBelow<Label>())
                if (label->GetText() == stars || label->GetText() == butterflies)
                    said = label->GetText();
            if (!said.empty() && said != before)
                told.push_back(said);
            before = said;
        }
        EXPECT_EQ(told, each.told) << each.stars << " stars, " << each.butterflies << " butterflies, "
                                   << each.trades << " trades";
    }
}

TEST_F(TownScenes, TillySaysAgainWhatAPopupHasHidden)
{
    JumpTo("AREA01_TENT");
    const auto speaksOfStars = [] {
        return std::ranges::any_of(
            Town().BubbleUITransform()->GetComponentsBelow<Label>(),
            [](auto& inLabel) { return inLabel->GetText() == *Services.LocaleText("IDLE_TILLY_7_TILLY"); });
    };
    for (int times = 0; times < 2; ++times) {
        RunUntil(speaksOfStars);
        PopupManager::Instance().Show<PopupSetting>();
        RunUntil([&] { return !speaksOfStars(); });
        for (int frame = 0; frame < 600; ++frame) {
            FrameLoop::Step();
            ASSERT_FALSE(speaksOfStars());
        }
        PressBack();
    }
    RunUntil(speaksOfStars);
}

// New missions hang above the town then, or a lesson is given.
TEST_F(TownScenes, WhoGetsTheTownBackMayLookBeforeTheFriendsSpeak)
{
    JumpTo("AREA01_LETTERS");
    Life().StopIdleEvent();
    Life().StartIdleEvent();
    FrameLoop::Steps(10);
    Life().StopIdleEvent();
    FrameLoop::Steps(12 * 60);
    Life().StartIdleEvent();
    for (int frame = 0; frame < 4 * 60; ++frame, FrameLoop::Step())
        ASSERT_FALSE(IsAnyFriendBusy()) << frame;
    RunUntil(IsAnyFriendBusy);
}

TEST_F(TownScenes, AnIdleTownGoesOnAndDoesNotGrow)
{
    JumpTo("AREA02_LAST_LETTER");
    const HeardLog log;
    const size_t subscribers = Town().Updater.Count();
    size_t bytesWhenWarm = SIZE_MAX / 2;
    for (int minute = 0; minute < Rounds(1, 60); ++minute) {
        if (minute == 20)
            bytesWhenWarm = mallinfo2().uordblks;
        LookAt(Things().GetObject(minute % 2 ? "KIOSK" : "FOUNTAIN")->CameraPivotPos().XY());
        // The friends go only to things that were in view when the player last got the town back.
        Life().StartIdleEvent();
        int begun = 0;
        bool wasBusy = true;
        for (int frame = 0; frame < 60 * 60; ++frame) {
            FrameLoop::Step();
            const bool isBusy = IsAnyFriendBusy();
            begun += isBusy && !wasBusy;
            wasBusy = isBusy;
        }
        ASSERT_GT(begun, 0) << "minute " << minute;
    }
    // The scripts' garbage comes and goes.
    EXPECT_LE(mallinfo2().uordblks, bytesWhenWarm + 1'000'000);
    RecordProperty("growth", int(mallinfo2().uordblks - bytesWhenWarm));
    EXPECT_LE(Town().Updater.Count(), subscribers + 5);
    EXPECT_LE(Town().BubbleUITransform()->ChildCount(), 5u);
    EXPECT_EQ(log.Troubles(), std::vector<std::string>());
}

TEST_F(TownScenes, TheMailBoatNeverSailsWithoutThePostmanAndComesHome)
{
    JumpTo("AREA02_BOAT");
    const auto boat = Things().GetObject("BOAT");
    const Vec2 home = boat->transform().Position().XY();
    Vec2 before = home;
    int frames = 0, framesAlone = 0;
    Play("AREA02_BOAT", [&] {
        GoOn();
        const Vec2 place = boat->transform().Position().XY();
        const float way = (place - std::exchange(before, place)).Length();
        if (way < 1 || way > 50 || !View().CameraRect(1).Contains(place))
            return;
        const auto postman = Friend("CHAR_RUSTY");
        ++frames;
        framesAlone += !postman->IsEnable() || (postman->transform().Position().XY() - place).Length() > 100;
    });
    EXPECT_GT(frames, 60);
    EXPECT_EQ(framesAlone, 0);
    EXPECT_EQ(boat->transform().Position().XY(), home);
}

TEST_F(TownScenes, ALongLineIsPagedAndEndsOnce)
{
    std::string text, read;
    for (int word = 0; word < 60; ++word)
        text += Text::Format("word{0} ", word);
    PopupManager::Instance().Show<PopupTalkBox>();
    FrameLoop::Steps(20);
    const auto box = PopupManager::Instance().GetPopup<PopupTalkBox>();
    int ends = 0, pages = 0;
    box->PlayScript({}, {}, "CHAR_POKKO", "", text, "", 0, 0.1f);
    box->OnEndDialogue.Add(&*box, [&] { ++ends; });
    for (; ends == 0 && pages < 20; ++pages) {
        FrameLoop::Steps(20);
        box->Skip();
        read += box->sceneObject().FindAnywhere("text")->GetComponent<Label>()->GetText();
        box->ShowNext();
    }
    EXPECT_GT(pages, 2);
    EXPECT_EQ(read, text);
    box->Exit();
    FrameLoop::Steps(30);
    EXPECT_FALSE(box);
    EXPECT_EQ(ends, 1);
}

// Also before somebody who taps on without reading.
TEST_F(TownScenes, WhoeverReadsALetterAloudStaysFromLineToLine)
{
    JumpTo("AREA01_LETTER");
    int framesAway = 0;
    Play("AREA01_LETTER", [&] {
        const auto reader = PopupManager::Instance().GetPopup<PopupEventDialogue>();
        if (!reader || reader->IsLeaving())
            return GoOn();
        framesAway += !reader->sceneObject().Find("Background")->IsActive();
        reader->ShowNext();
    });
    EXPECT_EQ(framesAway, 0);
}

TEST_F(TownScenes, OnlyAMissionGivesTheFirstSkinOfAGroup)
{
    MrvBuildSettings::Instance().deploy = MrvBuildSettings::SERVICE;
    ApiSpec::Instance().ServerUrl() = host.Address() + "/";
    const ServerCall mission = Server::mission_clear("AREA01_MAILBOX", false);
    Send({mission, Server::skin_buySkin("FLOWERS_ROSES", false)});
    EXPECT_EQ(model.user_attr->cash, 1000);
    Send({mission, Server::skin_buySkin("FLOWERS_TULIPS", true)});
    EXPECT_EQ(model.user_attr->cash, 850);
    Send({mission, Server::skin_buySkin("LANTERNS_RED", false)});
    EXPECT_EQ(model.user_attr->cash, 700);
}
