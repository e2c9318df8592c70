#include "../engine/TestPackage.h"
#include "../engine/interface/TestCanvas.h"
#include "base/Event.h"
#include "base/HeardLog.h"
#include "engine/Template.h"
#include "engine/interface/Label.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/DimmedHelper.h"
#include "ui/EventSystemAssist.h"
#include "ui/FastButton.h"
#include "ui/GaugeBar.h"
#include "ui/MRVBitmapFont.h"
#include "ui/TokenInputField.h"

namespace {
class Widgets : public TestCanvas {
protected:
    ~Widgets() override { Template::UnloadAll(); }

    template <class T> T& Make(std::string_view inTemplate)
    {
        Template::UnloadAll();
        package.Write("Widget.xml", inTemplate);
        const auto widget = Template::Instantiate("Widget", &canvas.sceneObject());
        FrameLoop::Step();
        return *widget->GetComponent<T>();
    }
    /// Shows characters of two widths: "1" is 20 wide, "2" is 24.
    void WriteDigits()
    {
        package.Write("Digits.png", Texture::OfSize(64, 32)->ToPng());
        package.Write("Digits.sheet", R"(<sheet texture="Digits.png" scale="1">
            <sprite name="a_1" rect="0,0,20,30"/><sprite name="a_2" rect="20,0,24,30"/>
        </sheet>)");
    }
    TestPackage package;
};

} // namespace

TEST_F(Widgets, NumbersStandAsTheyAreAligned)
{
    WriteDigits();
    auto& font = Make<MRVBitmapFont>(
        R"(<object size="0,0"><MRVBitmapFont sheet="Digits" prefix="a_" text="12"/></object>)");
    const auto middles = [&] {
        std::string text;
        for (size_t i = 0; i < font.sceneObject().ChildCount(); ++i)
            if (const SceneObject& glyph = font.sceneObject().Child(i); glyph.IsActive())
                text += Text::FromNumber(glyph.transform().LocalPosition().x) + " ";
        return text;
    };
    EXPECT_EQ(middles(), "-35 -12 ") << "to the left of its place, a unit between them";
    EXPECT_EQ(font.leftPosX(), -45);
    EXPECT_EQ(font.rightPosX(), 0);
    font.SetAlignment(MRVBitmapFont::LEFT);
    EXPECT_EQ(middles(), "11 34 ");
    font.SetText("1 2");
    EXPECT_EQ(middles(), "11 45 ");
    EXPECT_EQ(font.GetTextWidth(), 57);
    font.SetText("");
    EXPECT_EQ(middles(), "");
    EXPECT_EQ(font.GetTextWidth(), 0);
}

TEST_F(Widgets, OfTwoGlyphsWithOneNameTheFirstIsShownAndTheSecondReported)
{
    WriteDigits();
    package.Write("Twice.sheet", R"(<sheet texture="Digits.png" scale="1">
        <sprite name="1" rect="0,0,20,30"/><sprite name="1" rect="20,0,24,30"/>
    </sheet>)");
    const HeardLog log;
    auto& font =
        Make<MRVBitmapFont>(R"(<object size="0,0"><MRVBitmapFont sheet="Twice" text="1"/></object>)");
    EXPECT_EQ(font.GetTextWidth(), 21);
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"1 - same key error."});
}

TEST_F(Widgets, GaugeIsNeverShorterThanItsPicture)
{
    WriteDigits();
    auto& gauge = Make<GaugeBar>(R"(<object size="200,30">
        <GaugeBar label="none" number="none"/>
        <object name="inner" anchors="0,0,1,1" size="0,0"><Image sprite="Digits/a_1"/></object>
    </object>)");
    SceneObject& inner = *gauge.sceneObject().Find("inner");
    EXPECT_EQ(inner.rectTransform().Size().x, 200);
    gauge.SetGauge(0.5f);
    EXPECT_EQ(inner.rectTransform().Size().x, 110);
    gauge.SetGauge(0);
    EXPECT_FALSE(inner.IsActive());

    std::vector<float> ends;
    gauge.SetGauge(0.25f, true, "", {&object, [&](float inRatio) { ends.push_back(inRatio); }});
    FrameLoop::Step();
    EXPECT_NEAR(inner.rectTransform().Size().x, 20 + 180 * 0.125f, 0.01f)
        << "half the way in a quarter of a second";
    FrameLoop::Steps(20);
    ASSERT_EQ(ends.size(), 1u);
    EXPECT_NEAR(ends[0], 0.25f, 0.001f);
}

// Pages behind a tab are filled before anybody has seen them.
TEST_F(Widgets, KeepWhatTheyWereToldWhileHidden)
{
    WriteDigits();
    auto& gauge = Make<GaugeBar>(R"(<object size="200,30" active="false">
        <GaugeBar label="none"/>
        <object name="inner" anchors="0,0,1,1" size="0,0"><Image sprite="Digits/a_1"/></object>
        <object name="number" size="0,0"><MRVBitmapFont sheet="Digits" prefix="a_"/></object>
    </object>)");
    gauge.SetGauge(0.5f, false, "12");
    gauge.sceneObject().SetActive(true);
    EXPECT_EQ(gauge.sceneObject().Find("inner")->rectTransform().Size().x, 110);
    EXPECT_EQ(gauge.sceneObject().Find("number")->ChildCount(), 2u);
}

TEST_F(Widgets, FastButtonClicksOnceForTwoQuickPresses)
{
    auto& button = Make<FastButton>(R"(<object size="50,50"><Image/><FastButton/></object>)");
    int clicks = 0;
    button.Clicked.Add(&object, [&] { ++clicks; });
    while (Clock::Real() < 0.5)
        FrameLoop::Step();
    Press({0, 0});
    EXPECT_EQ(clicks, 0);
    FrameLoop::Step();
    EXPECT_EQ(clicks, 1) << "before the finger leaves";
    Release();
    Tap({0, 0});
    FrameLoop::Step();
    EXPECT_EQ(clicks, 1);
}

TEST_F(Widgets, CodesAreWrittenInGroups)
{
    const struct {
        std::string_view limit, typed;
        int deleted;
        std::string_view shown;
    } CASES[] = {{"0", "ABC", 0, "ABC"},
                 {"0", "ABCD", 0, "ABCD-"},
                 {"0", "ABCDE", 0, "ABCD-E"},
                 {"9", "ABCDEFGH", 0, "ABCD-EFGH"},
                 {"0", "ABCDE", 2, "ABCD"},
                 {"0", "가나다라마", 0, "가나다라-마"},
                 {"9", "가나다라마바사아", 0, "가나다라-마바사아"}};
    for (const auto& each : CASES) {
        auto& field = Make<TokenInputField>(Text::Format(R"(<object size="100,40"><Image/>
            <TokenInputField limit="{0}" placeholder="none"/><object name="label" size="90,40"><Label/></object></object>)",
                                                         each.limit));
        field.Focus();
        for (const char16_t letter : Text::ToUtf16(each.typed)) {
            Input::Type(Text::FromUtf16(std::u16string(1, letter)));
            FrameLoop::Step();
            EXPECT_EQ(field.Caret(), int(Text::ToUtf16(field.GetText()).size()));
        }
        for (int i = 0; i < each.deleted; ++i) {
            Input::PressKey(EKey::BACKSPACE);
            FrameLoop::Step();
        }
        EXPECT_EQ(field.GetText(), each.shown);
        field.EndEditing();
    }
}

TEST_F(Widgets, PopupsLiftCountersByName)
{
    auto& hearts = Make<CanvasDepthChanger>(R"(<object size="0,0" name="hearts">
        <Canvas overrides_sorting="true" sorting_layer="UI" sorting_order="3"/><CanvasDepthChanger id="Heart" position="none"/></object>)");
    const auto state = [&, counter = hearts.GetComponent<Canvas>()] {
        FrameLoop::Steps(2);
        return Text::Format("{0} {1} {2} {3}", counter->SortingLayer(), counter->SortingOrder(),
                            counter->TakesHits(), counter->sceneObject().IsActiveSelf());
    };
    hearts.sceneObject().SetActive(false);
    Publish(MessageDepth{"Cash, Heart", "Popup", 51, false});
    EXPECT_EQ(state(), "UI 3 True False") << "another name";
    Publish(MessageDepth{"Cash,Heart", "Popup", 51, false});
    Publish(MessageDepth{"Heart", "Popup", 101, true});
    EXPECT_EQ(state(), "Popup 101 True True");
    Publish(MessagePop{"Heart,Cash"});
    EXPECT_EQ(state(), "Popup 51 False True");
    Publish(MessagePop{"Heart"});
    Publish(MessagePop{"Heart"});
    EXPECT_EQ(state(), "UI 3 True False");
    Publish(MessageDepth{"Heart", "Popup", 51, false});
    Publish(MessageReset{"Heart"});
    Publish(MessagePop{"Heart"});
    EXPECT_EQ(state(), "UI 1 True True");

    Vec3 place;
    hearts.transform().SetPosition({30, 40});
    Publish(MessagePosition{"Heart", {&object, [&](Vec3 inPlace) { place = inPlace; }}});
    EXPECT_EQ(place.XY(), Vec2(30, 40));
}

TEST_F(Widgets, DarknessComesSlowly)
{
    auto& dim = Make<DimmedHelper>(R"(<object><DimmedHelper image="."/><SpriteRenderer/></object>)");
    const auto sprite = dim.GetComponent<SpriteRenderer>();
    dim.SetVisible(true);
    FrameLoop::Steps(2);
    EXPECT_NEAR(sprite->Alpha(), 0.3f, 0.001f);
    FrameLoop::Steps(4);
    EXPECT_NEAR(sprite->Alpha(), 0.6f, 0.001f);
    dim.SetVisible(false);
    EXPECT_FALSE(sprite->IsEnabled());
}

// Half a centimetre on a screen of 320 dots an inch.
TEST_F(Widgets, AFingerMayTrembleWithoutDragging)
{
    object.AddComponent<EventSystemAssist>();
    EXPECT_EQ(Pointers::DragThreshold(), 62);
}
