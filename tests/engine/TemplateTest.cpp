/*
 * Writes small XML files into a test package and checks what Template and Scenes make of them:
 * objects and fields, messages with file and line, limits on size, and scenes that replace or join
 * each other. Write stores a file and points the package at its folder; templates and scenes are
 * then asked for by a name without the ending.
 */
#include "engine/Template.h"
#include "TestFrames.h"
#include "engine/Scenes.h"
#include "engine/TestPackage.h"

namespace {
struct Prize {
    std::string kind;
    int count = 1;
    void Fields(FieldList& f) { f("kind", kind)("count", count); }
};

class Signpost : public Component {
public:
    void Fields(FieldList& f) override
    {
        // The title goes by the name TXT_title: without a value in the XML it is sought among the
        // objects below, and a miss is logged.
        f("TXT_title", title)("height", height)("prizes", prizes)("lamps", lamps);
    }
    Ref<Transform> title;
    float height = 1;
    std::vector<Prize> prizes;
    std::vector<Ref<SceneObject>> lamps;
};
COMPONENT(Signpost);

class Templates : public TestFrames, protected TestPackage {
protected:
    ~Templates() override { Template::UnloadAll(); }
};
} // namespace

TEST_F(Templates, MakeWhatTheySay)
{
    Write("Post.xml", R"(<object name="Post" at="10,20,-1" scale="2">
        <Signpost height="3.5" lamps="Left,Right">
            <prizes><item kind="CASH" count="5"/><item kind="STAR"/></prizes>
        </Signpost>
        <object name="Arm"><object name="TXT_title" angle="90"/></object>
        <object name="Left" active="false"/>
        <object name="Right"/>
    </object>)");
    // The inner tags change what Post.xml says for this one use of it: height 7 instead of 3.5,
    // and a new place for the title two levels down. Prizes and lamps stay as they were.
    Write("Street.xml", R"(<object name="Street" size="300,100" pivot="0,1">
        <template path="post" name="Second" at="5,5"><Signpost height="7"/><at path="Arm/TXT_title" at="1,1"/></template>
    </object>)");
    HeardLog log;
    // Neither this name nor the path 'post' has the letter case of its file; both are found all
    // the same.
    const auto street = Template::Instantiate("STREET", object);
    EXPECT_TRUE(log.Lines().empty()) << log.Lines()[0];
    EXPECT_EQ(street->rectTransform().Size(), (Vec2{300, 100}));
    const auto post = street->Find("Second")->GetComponent<Signpost>();
    EXPECT_EQ(post->height, 7);
    EXPECT_EQ(post->title->LocalPosition(), Vec3(1, 1));
    EXPECT_EQ(&post->title->sceneObject(), &*street->Find("Second/Arm/TXT_title"));
    EXPECT_EQ(post->prizes.at(0).count, 5);
    EXPECT_EQ(post->prizes.at(1).kind, "STAR");
    EXPECT_EQ(post->lamps.at(1)->Name(), "Right");
    EXPECT_FALSE(post->lamps.at(0)->IsActive());
}

TEST_F(Templates, SayWhereTheyAreWrong)
{
    // A message is what follows the file name, first the line, counted from 1. A file that names
    // itself as a template is told that there is none, instead of going round for ever. The last
    // two cases fix just the line.
    const struct {
        const char *text, *message;
    } CASES[] = {
        {"<object>\n<Signpost/></object>", ":2: Signpost finds no 'TXT_title' below ''"},
        {"<object>\n\n<Signpots/></object>", ":3: there is no component 'Signpots'"},
        {"<object at='1,x'/>", ":1: 'at' can't be '1,x'"},
        {"<object pivto='1,1'/>", ":1: 'pivto' can't be '1,1'"},
        {"<object><Signpost TXT_title='.' heihgt='1'/></object>", ":1: Signpost has no field 'heihgt'"},
        {"<object>\n<template path='None'/></object>", ":2: there is no template 'None'"},
        {"<object>\n<template path='Wrong'/></object>", ":2: there is no template 'Wrong'"},
        {"<object>\n<object>", ":2: "},
        {"", ":1: "},
    };
    for (const auto& each : CASES) {
        Write("Wrong.xml", each.text);
        // The same file gets a new text each time, and without this the template read before could
        // be used again.
        Template::UnloadAll();
        HeardLog log;
        Template::Instantiate("Wrong", object);
        ASSERT_FALSE(log.Lines().empty()) << each.text;
        EXPECT_NE(log.Lines().back().find("Wrong.xml" + std::string(each.message)), std::string::npos)
            << log.Lines().back();
    }
}

// A few hundred bytes could fill the memory, and a few thousand the stack.
TEST_F(Templates, ThatAreTooLargeAreRefused)
{
    const auto nested = [](std::string_view inBegin, std::string_view inEnd) {
        std::string text;
        for (int i = 0; i < 25'000; ++i)
            text += inBegin;
        for (int i = 0; i < 25'000; ++i)
            text += inEnd;
        return text;
    };
    Write("Deep.xml", nested("<object>", "</object>"));
    Write("DeepChange.xml", "<object>" + nested("<at path=''>", "</at>") + "</object>");
    Write("Chain0.xml", "<object/>");
    Write("Twice0.xml", "<object/>");
    for (int i = 1; i < 200; ++i) {
        const std::string before = Text::Format("<template path='Chain{0}'/>", i - 1);
        Write(Text::Format("Chain{0}.xml", i), "<object>" + before + "</object>");
        const std::string half = Text::Replace(before, "Chain", "Twice");
        // Twice1 holds 3 objects and Twice2 holds 7, about doubling with each file: Twice25 would
        // come to 67,108,863 out of 26 short files.
        Write(Text::Format("Twice{0}.xml", i), "<object>" + half + half + "</object>");
    }
    for (const char* name : {"Deep", "DeepChange", "Chain199", "Twice25"}) {
        HeardLog log;
        Template::Load(name);
        ASSERT_FALSE(log.Lines().empty()) << name;
        EXPECT_NE(log.Lines()[0].find("has more than"), std::string::npos) << log.Lines()[0];
    }
    // Each knows the one before.
    Template::UnloadAll();
    int known = 0;
    // Going up from Chain0, each load can build on the one before it. The size must still add up
    // through the whole chain: a refusal has to come before 150, well before the 200 files run
    // out.
    while (Template::Load(Text::Format("Chain{0}", known)))
        ++known;
    EXPECT_LT(known, 150);
}

TEST_F(Templates, ScenesReplaceEachOtherButForWhatIsKept)
{
    Write("Scenes/Meadow.xml", "<scene><object name='Tree'/><object name='Brook'/></scene>");
    SceneObject& kept = SceneObject::Create("Kept");
    kept.KeepAcrossScenes();
    const Ref<SceneObject> old = SceneObject::Create("Old");
    // The fixture destroys this object in its destructor, so it has to outlive the change of
    // scenes.
    object.KeepAcrossScenes();
    bool isLoaded = false;
    Scenes::Load("Meadow", Callback<>::Free([&] { isLoaded = Scenes::FindObject("Brook") != nullptr; }));
    // Load just asks for the change: the old object is there until the next frame, and the
    // callback comes when the new ones can be found.
    EXPECT_TRUE(old);
    FrameLoop::Step();
    EXPECT_TRUE(isLoaded);
    EXPECT_FALSE(old);
    EXPECT_EQ(Scenes::ActiveName(), "Meadow");
    EXPECT_EQ(Scenes::FindObject("Tree")->Parent(), nullptr);
    EXPECT_TRUE(Scenes::FindObject("Kept"));
    kept.DestroyNow();

    Write("Scenes/Night.xml", "<scene><object name='Moon'/></scene>");
    Scenes::LoadOnTop("Night");
    FrameLoop::Step();
    // Meadow's objects go over into Night, which becomes the active scene, so the fixture can
    // unload both trees by one name.
    Scenes::Merge("Meadow", "Night");
    EXPECT_EQ(Scenes::ActiveName(), "Night");
    EXPECT_TRUE(Scenes::FindObject("Tree") && Scenes::FindObject("Moon"));
}
