#include "base/HeardLog.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/sound/SoundSource.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/statics/Statics.h"
#include "ui/sound/SoundManager.h"
#include "worldmap/PlayedInhabitants.h"
#include "worldmap/bubbles/BubbleController.h"
#include "worldmap/bubbles/WorldObjectBubbleUI.h"

using enum BubbleController::ECharacterBubbleType;
using enum BubbleController::ECharacterBubbleCountType;
using ProjectExtensions::Locale;

class TownBubbles : public PlayedInhabitants {
protected:
    static BubbleController& Bubbles() { return *Town().BubbleManager(); }
    static Ref<SpeechBubbleUI> Say(const char* inId, const std::string& inText)
    {
        return Bubbles().ShowCharacterBubble({}, inId, Speech, All, inText, 0).As<SpeechBubbleUI>();
    }
    static bool IsPopHeard()
    {
        return std::ranges::any_of(Scenes::FindComponents<SoundSource>(), [](auto& inSource) {
            return inSource->IsPlaying() && inSource->Clip()->Path().ends_with("Char_Talk_Balloon");
        });
    }
    const Callback<> counted = Callback<>::Free([this] { ++calls; });
    int calls = 0;
};

TEST_F(TownBubbles, EachCallsBackOnceUnlessItIsRefusedOrRemoved)
{
    Put(BRUMBLE, HOME);
    Put(POKKO, HOME);
    const auto first = Bubbles().ShowCharacterBubble(counted, BRUMBLE, Thought, Unique, "Hm.", 0);
    FrameLoop::Steps(200);
    ASSERT_TRUE(first);
    EXPECT_FALSE(Bubbles().ShowCharacterBubble(counted, POKKO, Speech, Unique, "Me too!", 1));
    EXPECT_EQ(calls, 0);

    const auto second = Bubbles().ShowCharacterBubble(counted, BRUMBLE, Emotion, All, "no number", 1);
    first->ForceClose();
    EXPECT_EQ(calls, 1);
    EXPECT_TRUE(second->sceneObject().GetComponentBelow<Image>()->GetSprite());
    FrameLoop::Steps(75);
    EXPECT_TRUE(second && !first) << "its second counts from when it is open";
    FrameLoop::Steps(20);
    EXPECT_FALSE(second);
    EXPECT_EQ(calls, 2);

    EXPECT_FALSE(Bubbles().ShowCharacterBubble(counted, "CHAR_NOBODY", Speech, All, "Boo", 1));
    EXPECT_EQ(calls, 3);
    const auto removed = Bubbles().ShowCharacterBubble(counted, POKKO, Speech, Unique, "Now me!", 0.1f);
    Bubbles().RemoveAllCharacterBubbles();
    FrameLoop::Steps(60);
    EXPECT_FALSE(removed);
    EXPECT_EQ(calls, 3);

    Bubbles().ShowCharacterInteractionBubble(counted, BRUMBLE, "HOUSE");
    Bubbles().ShowCharacterInteractionBubble(counted, POKKO, "HOUSE");
    Bubbles().CloseCharacterInteractionBubble(POKKO, false);
    EXPECT_EQ(calls, 4);
    FrameLoop::Steps(20);
    EXPECT_EQ(calls, 5);
}

// The friends are out of sight while a popup is open.
TEST_F(TownBubbles, NoFeelingFloatsOverNobody)
{
    Put(BRUMBLE, HOME);
    const auto bubble = Bubbles().ShowCharacterBubble({}, BRUMBLE, Emotion, All, "1", 0);
    for (const int popups : {0, 1}) {
        if (popups > 0)
            Services.AskToRetry("", {});
        FrameLoop::Steps(60);
        const auto look = bubble->GetComponent<CanvasGroup>();
        EXPECT_EQ(look ? look->Alpha() : 1, 1 - popups);
    }
}

TEST_F(TownBubbles, SpeechStaysOnTheScreenAndOffTheButtonsAndLeadsToItsSpeaker)
{
    auto& bear = Put(BRUMBLE, BEFORE_FOUNTAIN);
    const auto bubble = Say(BRUMBLE, "I wonder whether anybody can hear me from all the way over here.");
    const auto canvas = Town().BubbleUITransform()->GetComponentAbove<Canvas>();
    const auto pixels = [&](Ref<SceneObject> inObject) {
        return canvas->PixelsOf(inObject->rectTransform());
    };
    for (const float x : {-1000, 0, 1000})
        for (const float y : {-600, 600}) {
            LookAt(World(BEFORE_FOUNTAIN) + Vec2{x, y});
            FrameLoop::Steps(20);
            const Rect own = pixels(bubble->sceneObject().Find("pop/bg"));
            EXPECT_TRUE(own.x >= 0 && own.y >= 0 && own.x + own.width <= 1136 && own.y + own.height <= 640);
            for (const char* name : {"BTN_missions", "_btnStartStage", "BTN_setting", "BTN_mail"}) {
                const Rect other = pixels(Scenes::FindObject(name));
                EXPECT_FALSE(own.x < other.x + other.width && other.x < own.x + own.width &&
                             own.y < other.y + other.height && other.y < own.y + own.height)
                    << name << " from " << x << "," << y;
            }
            EXPECT_EQ(bubble->sceneObject().FindAnywhere("tail")->transform().LocalScale().y < 0, y < 0);
        }
    Hold(pixels(bubble->sceneObject().Find("pop/bg")).Center(), 3);
    FrameLoop::Steps(60);
    EXPECT_LT((ViewCentre() - bear.transform().Position().XY()).Length(), 1);

    Put(POKKO, {60, 64});
    Put(TUNDO, {52, 74});
    Put(TILLY, {50, 70});
    Put(RUSTY, {80, 73});
    Say(POKKO, "Oh!");
    Say(RUSTY, "편지 왔어요! 누구 없어요?");
    Bubbles().ShowCharacterBubble({}, TUNDO, Emotion, All, "4", 0);
    Bubbles().ShowCharacterBubble({}, TILLY, Emotion, All, "1", 0);
    Bubbles().ShowCharacterInteractionBubble({}, RUSTY, "POST_OFFICE");
    FrameLoop::Steps(30);
    Save("bubbles");
}

// Close to him who is speaking, one waits until he has ended; from a few steps away one only moves aside.
TEST_F(TownBubbles, NobodySpeaksOverTheWordsOfAnother)
{
    Put(BRUMBLE, BEFORE_FOUNTAIN);
    LookAt(World(BEFORE_FOUNTAIN));
    const auto speak = [this](const char* inId) {
        const std::string text = "Lovely day, isn't it?";
        return Bubbles().ShowCharacterBubble(counted, inId, Speech, All, text, 1).As<SpeechBubbleUI>();
    };
    for (const int steps : {1, 4, 12}) {
        SCOPED_TRACE(steps);
        Put(POKKO, {BEFORE_FOUNTAIN.x + steps, BEFORE_FOUNTAIN.y - steps});
        const auto first = speak(BRUMBLE);
        EXPECT_TRUE(IsPopHeard());
        FrameLoop::Steps(10);
        SoundManager::Instance().StopClip("Char_Talk_Balloon", "sfx_ui");
        const auto second = speak(POKKO);
        EXPECT_EQ(second->sceneObject().IsActive(), steps > 1);
        EXPECT_EQ(IsPopHeard(), steps > 1);
        for (calls = 0; first; FrameLoop::Step())
            if (second->sceneObject().IsActive()) {
                const Rect one = first->Edges(), other = second->Edges();
                EXPECT_TRUE(one.x + one.width < other.x + 1 || other.x + other.width < one.x + 1);
            }
        FrameLoop::Steps(2);
        EXPECT_TRUE(second->sceneObject().IsActive());
        EXPECT_EQ(IsPopHeard(), steps == 1);
        RunUntil([&] { return calls == 2; });
    }

    // Who leaves before his turn keeps no scene waiting.
    Put(POKKO, BEFORE_FOUNTAIN);
    speak(BRUMBLE);
    speak(POKKO);
    Friends().RemoveCharacter(POKKO);
    FrameLoop::Steps(2);
    EXPECT_EQ(calls, 3);
}

TEST_F(TownBubbles, NothingIsStillBeingSaidAfterAStage)
{
    Put(BRUMBLE, HOME);
    const auto words = Say(BRUMBLE, "Have fun!");
    Begin(FIRST_STAGE);
    EXPECT_FALSE(words);
}

TEST_F(TownBubbles, AMissionsClockRunsDownOverItsStructure)
{
    const auto& missions = Statics::Instance().mission;
    const auto& mission =
        std::ranges::find_if(missions, [](auto& each) { return each.second.duration == 3600; })->second;
    auto& end = ServerModel::Instance().mission_stat_set[mission.id].complete_tm;
    const auto show = [&](TimeSpan inLeft) {
        Bubbles().CloseObjectBubble(mission.id);
        static_cast<DateTime&>(end) = ServerModel::Instance().localServerTime() + inLeft;
        return Bubbles().ShowWorldObjectBubble(counted, mission.id);
    };
    const auto text = [](Ref<WorldObjectBubbleUI> inBubble, const char* inName) {
        return inBubble->sceneObject().FindAnywhere(inName)->GetComponent<Label>()->GetText();
    };
    const auto running = show(20min + 50s);
    EXPECT_EQ(Bubbles().ShowWorldObjectBubble(counted, mission.id), running);
    EXPECT_EQ(text(running, "time"), Locale("TIME_MINUTES", 20) + " " + Locale("LEFT_TIME_POSTFIX"));
    EXPECT_LT(std::stoi(text(running, "price")), 60);
    LookAt(Things().GetObject(mission.time_target_world_structure_id)->uiPosition().XY() - Vec2{0, 100});
    FrameLoop::Steps(30);
    Save("bubble-clock");

    // Hidden for a scene, it goes on afterwards.
    const auto ending = show(50ms);
    Bubbles().SetObjectBubbleEnable(false);
    Bubbles().SetObjectBubbleEnable(true);
    while (ServerModel::Instance().localServerTime() <= end)
        FrameLoop::Step();
    FrameLoop::Steps(65);
    EXPECT_TRUE(ending->sceneObject().FindAnywhere("done")->IsActive());
    EXPECT_FALSE(ending->sceneObject().FindAnywhere("timer")->IsActive());
    EXPECT_EQ(calls, 1);
    Save("bubble-done");

    const HeardLog log;
    EXPECT_FALSE(Bubbles().ShowWorldObjectBubble(counted, "NO_SUCH_MISSION"));
    EXPECT_EQ(calls, 2);
}
