/*
 * Checks the life of scene objects and their components: the order of hooks, an end at once or
 * with the frame, copying, and places under other parents. Diary adds a word to the shared LIFE in
 * its hooks, and TakeLife hands over what has gathered and empties it, so an expectation covers
 * just what happened since the last one. The last test mixes such deeds at random.
 */
#include "TestFrames.h"
#include "base/Random.h"
#include "engine/Scenes.h"

namespace {
std::string LIFE;

/// Writes down what happens to it.
class Diary : public Component {
public:
    void Fields(FieldList& f) override { f("word", word)("friend", other)("friends", others); }

    std::string word;
    Ref<SceneObject> other;
    std::vector<Ref<Component>> others;

protected:
    void OnCreate() override { LIFE += "create "; }
    void OnShow() override { LIFE += "show "; }
    void OnStart() override { LIFE += "start "; }
    void OnUpdate() override { LIFE += "update "; }
    void OnLateUpdate() override { LIFE += "late "; }
    void OnHide() override { LIFE += "hide "; }
    void OnDestroy() override { LIFE += "destroy "; }
};
COMPONENT(Diary);

/// Destroys its own object in its first update.
class Leaver : public Component {
protected:
    void OnUpdate() override
    {
        // The object goes while its own update still runs. The write below touches the component
        // once more, so its memory must last until the hook returns.
        sceneObject().DestroyNow();
        _wasHere = true;
    }
    bool _wasHere = false;
};

class SceneObjects : public TestFrames {
protected:
    SceneObjects() { LIFE.clear(); }
    std::string TakeLife() { return std::exchange(LIFE, ""); }
};
} // namespace

TEST_F(SceneObjects, HooksFollowTheLife)
{
    object.SetActive(false);
    SceneObject& child = SceneObject::Create("Child", object);
    child.AddComponent<Diary>();
    FrameLoop::Step();
    // Under a hidden parent not even OnCreate runs; it waits until the object is first active.
    EXPECT_EQ(TakeLife(), "");
    object.SetActive(true);
    EXPECT_EQ(TakeLife(), "create show ");
    FrameLoop::Steps(2);
    // OnStart waits for the first frame after showing and comes once, before the first update.
    EXPECT_EQ(TakeLife(), "start update late update late ");
    object.SetActive(false);
    object.SetActive(true);
    FrameLoop::Step();
    EXPECT_EQ(TakeLife(), "hide show update late ");
    child.GetComponent<Diary>()->SetEnabled(false);
    FrameLoop::Step();
    // Disabling the component stops its updates but writes no "hide". That word comes with the
    // destruction below, as the object itself is still active.
    EXPECT_EQ(TakeLife(), "");
    child.DestroyNow();
    EXPECT_EQ(TakeLife(), "hide destroy ");
}

TEST_F(SceneObjects, StayUntilTheFrameEnds)
{
    const Ref<SceneObject> parent = SceneObject::Create("Parent", object);
    const Ref<SceneObject> saved = SceneObject::Create("Saved", parent);
    const Ref<SceneObject> lost = SceneObject::Create("Lost", parent);
    parent->Destroy();
    // The child leaves with its parent, yet until the frame ends it can be moved, and hanging it
    // elsewhere takes back its leaving.
    EXPECT_TRUE(saved->IsLeaving());
    EXPECT_EQ(Scenes::FindObject("Lost"), lost);
    saved->SetParent(object);
    FrameLoop::Step();
    EXPECT_TRUE(saved);
    EXPECT_FALSE(saved->IsLeaving());
    EXPECT_EQ(parent, nullptr);
    EXPECT_EQ(lost, nullptr);
    EXPECT_THROW(lost->Name(), NoneError);
}

TEST_F(SceneObjects, MayEndThemselvesInTheirHooks)
{
    const Ref<SceneObject> leaver = SceneObject::Create("Leaver", object);
    leaver->AddComponent<Leaver>();
    FrameLoop::Step();
    EXPECT_EQ(leaver, nullptr);
}

TEST_F(SceneObjects, CopiesPointIntoThemselves)
{
    SceneObject& original = SceneObject::Create("Original", object);
    SceneObject& inner = SceneObject::Create("Inner", original);
    Diary& diary = original.AddComponent<Diary>();
    diary.word = "hello";
    diary.other = inner;
    // One friend lies inside the copied tree and one outside it: the first must turn into its
    // counterpart in the copy, the second must remain the same component.
    diary.others = {inner.AddComponent<Diary>(), object.AddComponent<Diary>()};
    inner.SetActive(false);

    SceneObject& copy = original.Copy(object);
    const auto copied = copy.GetComponent<Diary>();
    EXPECT_EQ(copied->word, "hello");
    EXPECT_EQ(copied->other, copy.Find("Inner"));
    EXPECT_EQ(copied->others[0]->sceneObject().Parent(), &copy);
    EXPECT_EQ(copied->others[1], diary.others[1]) << "what lies outside stays the same";
    EXPECT_FALSE(copy.Child(0).IsActiveSelf());
}

TEST_F(SceneObjects, KeepTheirPlaceUnderATurnedParent)
{
    object.transform().SetLocalPosition({100, 50});
    object.transform().SetLocalAngle(90);
    object.transform().SetLocalScale(2);
    SceneObject& child = SceneObject::Create("Child");
    child.transform().SetLocalPosition({100, 70, 3});
    child.SetParent(object, EKeep::WORLD);
    // The child lies 20 above the parent. Turned back by 90 degrees that is 20 along the parent's
    // x, halved by the scale to 10. The angle 0 - 90 is given as 270.
    EXPECT_NEAR(child.transform().LocalPosition().x, 10, 1e-4);
    EXPECT_NEAR(child.transform().LocalPosition().y, 0, 1e-4);
    EXPECT_NEAR(child.transform().LocalAngles().z, 270, 1e-3);
    EXPECT_NEAR(child.transform().Position().z, 3, 1e-4);
    child.SetParent(nullptr, EKeep::LOCAL);
    EXPECT_NEAR(child.transform().Position().x, 10, 1e-4);
    // Back under the object, so that the fixture destroys it too.
    child.SetParent(object);
}

TEST_F(SceneObjects, AFlatParentStillPlacesItsChildren)
{
    object.transform().SetLocalScale({1, 1, 0});
    SceneObject& child = SceneObject::Create("Child", object);
    child.transform().SetPosition({5, 6, 7});
    // A scale of 0 can't be undone by division: x and y must still arrive, while z is pressed into
    // the parent's plane at 0.
    EXPECT_EQ(child.transform().Position(), Vec3(5, 6, 0));
}

TEST_F(SceneObjects, RectanglesHangOnTheirAnchors)
{
    SceneObject& screen = SceneObject::CreateRect("Screen", object);
    screen.rectTransform().SetSize({1000, 600});
    RectTransform& bar = SceneObject::CreateRect("Bar", screen).rectTransform();
    bar.SetAnchors({0, 1}, {1, 1});
    bar.SetPivot({0.5f, 1});
    bar.SetOffsets({10, -60}, {-10, 0});
    // The anchors span the screen's upper edge, so the width is 1000 - 10 - 10 = 980. The pivot is
    // the middle of the bar's top edge, at half of 600. On the larger screen these follow to 1180
    // and 350, while the offsets stay.
    EXPECT_EQ(bar.Size(), (Vec2{980, 60}));
    EXPECT_EQ(bar.Position(), Vec3(0, 300));
    screen.rectTransform().SetSize({1200, 700});
    EXPECT_EQ(bar.Size(), (Vec2{1180, 60}));
    EXPECT_EQ(bar.Position(), Vec3(0, 350));
    EXPECT_EQ(bar.OffsetMin(), (Vec2{10, -60}));
}

// Whatever is done to objects in whatever order: nothing is used after its end, and nothing stays behind.
TEST_F(SceneObjects, StandHoursOfRandomTreatment)
{
    class Restless : public Diary {
    public:
        Routine Co_Wander(int inFrames)
        {
            for (int i = 0; i < inFrames; ++i)
                co_await NextFrame{};
            // A wander of 12 goes on with 6 and then 3, where the routine destroys the object it
            // runs on; one of 10 ends with 5 and destroys nothing.
            if (inFrames > 5)
                co_await Co_Wander(inFrames / 2);
            if (inFrames == 3)
                sceneObject().DestroyNow();
        }
    };
    std::vector<Ref<SceneObject>> objects;
    const auto any = [&] { return objects.empty() ? nullptr : objects[Random::Int(0, int(objects.size()))]; };
    // A fixed seed, so that a failure comes again in the same frame.
    Random::Seed(7);
    for (int frame = 0; frame < 1'000'000; ++frame) {
        const auto one = any(), other = any();
        const int deed = Random::Int(0, 9);
        if (deed <= 1 && objects.size() < 60) {
            objects.push_back(SceneObject::Create("Restless", other && Random::Int(0, 2) ? *other : object));
            objects.back()->AddComponent<Restless>().other = one;
        } else if (one && deed == 2 && objects.size() < 60) {
            objects.push_back(one->Copy(object));
        } else if (one && other && deed == 3 && one != other && !other->IsBelow(*one)) {
            // The condition above keeps an object from coming under itself or its own descendants,
            // which would close the tree into a ring.
            one->SetParent(other, Random::Int(0, 2) ? EKeep::WORLD : EKeep::LOCAL);
            one->transform().SetLocalPosition({});
        } else if (one && deed == 4) {
            one->Destroy();
        } else if (one && deed == 5) {
            one->DestroyNow();
        } else if (one && deed == 6) {
            one->SetActive(!one->IsActiveSelf());
        } else if (one && deed == 7) {
            one->GetComponent<Restless>()->StartRoutine(
                one->GetComponent<Restless>()->Co_Wander(Random::Int(0, 20)));
        } else if (one && deed == 8) {
            one->GetComponent<Restless>()->StopAllRoutines();
        }
        FrameLoop::Step();
        // References to destroyed objects equal nullptr. Taking them out makes room under the
        // limit of 60 and keeps the next deeds from reaching for what is gone.
        std::erase(objects, nullptr);
        LIFE.clear();
    }
}
