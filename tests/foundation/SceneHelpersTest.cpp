/*
 * Checks the helpers around scene objects: components that a behaviour adds and looks up, children
 * found by path or name, objects and singletons that are remembered, and a juggler that advances
 * animatables with the frames. The tests hang components and children on the object that comes
 * with TestFrames, and some of them count the lines in the fixture's log. A scene change or the
 * juggler's work is checked after a FrameLoop::Step.
 */
#include "base/HeardLog.h"
#include "engine/Scenes.h"
#include "engine/TestFrames.h"
#include "foundation/helpers/Children.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "foundation/lifetimes/MonoJuggler.h"
#include "foundation/lifetimes/MrvSingletonManager.h"
#include "foundation/lifetimes/SceneObjectManager.h"
#include "foundation/lifetimes/Singleton.h"

namespace {
class Canvas : public Component {};
class Wheel : public MRVBehaviour {};
class TimeWatch : public Singleton<TimeWatch> {};
class Mailbox : public MRVBehaviour {};
class Ledger : public Tracked {};

class SceneHelpers : public TestFrames {
protected:
    HeardLog log;
};
} // namespace

// Others may have given the object a component that this one never asked for.
TEST_F(SceneHelpers, BehavioursAddWhatTheyDoNotKnowOf)
{
    Wheel& wheel = object.AddComponent<Wheel>();
    const Ref<Canvas> first = object.AddComponent<Canvas>();
    // The wheel hasn't asked for a Canvas before, so it makes one of its own although the object
    // has one already.
    EXPECT_NE(wheel.AddComponent<Canvas>(), first);
    EXPECT_EQ(object.GetComponentsBelow<Canvas>().size(), 2u);
    // From the second request on, the wheel hands out a canvas that exists. That is the first on
    // the object, not the one it has just made.
    EXPECT_EQ(wheel.AddComponent<Canvas>(), first);
    EXPECT_EQ(wheel.GetComponent<Canvas>(), first);

    // Once the first canvas is gone, the lookup moves on to the wheel's own, and RemoveComponent
    // then takes that one.
    first->DestroyNow();
    const auto second = wheel.GetComponent<Canvas>();
    EXPECT_TRUE(second);
    wheel.RemoveComponent<Canvas>();
    EXPECT_FALSE(wheel.GetComponent<Canvas>());
}

TEST_F(SceneHelpers, ChildrenAreFoundByPathAndName)
{
    SceneObject& item = SceneObject::Create("ItemA", object);
    SceneObject::Create("ItemB", item).AddComponent<Canvas>();
    SceneObject::Create("Item", item);
    const Wheel& wheel = object.AddComponent<Wheel>();

    EXPECT_TRUE(MRVExtension::Get<Canvas>(wheel, "ItemA/ItemB"));
    EXPECT_EQ(MRVExtension::Get<SceneObject>(object, "ItemA"), Ref(item));
    EXPECT_EQ(MRVExtension::Get<Transform>(object, ""), Ref(object.transform()));
    // A path that leads nowhere yields nothing and stays silent, while an object that exists
    // without the wanted component logs a line. That is why the log is checked between the two
    // calls.
    EXPECT_FALSE(MRVExtension::Get<Canvas>(object, "ItemC"));
    EXPECT_EQ(log.Lines().size(), 0u);
    EXPECT_FALSE(MRVExtension::Get<Canvas>(object, "ItemA"));
    EXPECT_EQ(log.Lines(), std::vector<std::string>{"Component 할당 실패"});
    // What remains of each name without "Item" is returned: ItemA, then its children ItemB and
    // Item, give "A", "B" and an empty text.
    EXPECT_EQ(ExtensionMethod::GetChildNames(wheel, "Item", true), (std::vector<std::string>{"A", "B", ""}));
}

TEST_F(SceneHelpers, AFoundObjectStaysFoundUntilItDies)
{
    auto& manager = GameObjectManager::it();
    // A miss isn't remembered: the board created afterwards is found under the same name.
    EXPECT_FALSE(manager.GetObject("MaptoolBoard"));
    SceneObject& board = SceneObject::Create("MaptoolBoard");
    EXPECT_EQ(manager.GetObject("MaptoolBoard"), Ref(board));
    // Neither hiding nor renaming makes the manager lose the board, as it goes by what it found
    // under the first name.
    board.SetActive(false);
    board.SetName("Other");
    EXPECT_EQ(manager.GetObject("MaptoolBoard"), Ref(board));
    board.DestroyNow();
    EXPECT_FALSE(manager.GetObject("MaptoolBoard"));
}

TEST_F(SceneHelpers, ASingletonIsFoundOrMadeAndMissedOnceItIsGone)
{
    const auto made = TimeWatch::Instance();
    EXPECT_EQ(made->Name(), "(singleton) " + TypeName<TimeWatch>());
    EXPECT_EQ(TimeWatch::Instance(), made);
    made->sceneObject().DestroyNow();
    // Instance doesn't make a second one after the first was destroyed, but a component added by
    // hand takes the empty place.
    EXPECT_FALSE(TimeWatch::Instance());

    TimeWatch& own = object.AddComponent<TimeWatch>();
    EXPECT_EQ(TimeWatch::Instance(), Ref(own));
    own.DestroyNow();
    // With two in the scene one is still returned, and a single line is logged. Forget comes right
    // before, so that the count covers this call alone.
    object.AddComponent<TimeWatch>();
    object.AddComponent<TimeWatch>();
    log.Forget();
    EXPECT_TRUE(TimeWatch::Instance());
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(SceneHelpers, TheRegistryKeepsOneOfEachUntilTheTitle)
{
    const auto mailbox = MrvSingletonManager::Get<Mailbox>();
    const auto ledger = MrvSingletonManager::Get<Ledger>();
    EXPECT_EQ(mailbox->Name(), "[SINGLETON]Mailbox");
    EXPECT_EQ(MrvSingletonManager::Get<Mailbox>(), mailbox);
    // The two registries don't share their entries: this one has a Mailbox of its own.
    EXPECT_NE(MRVFramework::SingletonController::Get<Mailbox>(), mailbox);
    // No Canvas was ever registered, and removing one has to pass without harm to the others.
    MrvSingletonManager::Remove<Canvas>();

    Scenes::Load("Nowhere");
    object.KeepAcrossScenes();
    FrameLoop::Step();
    EXPECT_EQ(MrvSingletonManager::Get<Mailbox>(), mailbox);
    MrvSingletonManager::RemoveAll();
    FrameLoop::Step();
    // Both references turn empty, so the registry owned the component and the plain Ledger alike.
    EXPECT_FALSE(mailbox);
    EXPECT_FALSE(ledger);
    const auto next = MrvSingletonManager::Get<Mailbox>();
    EXPECT_TRUE(next);

    // One that was destroyed from outside is missing until it is taken out.
    next->sceneObject().DestroyNow();
    EXPECT_FALSE(MrvSingletonManager::Get<Mailbox>());
    MrvSingletonManager::Remove<Mailbox>();
    EXPECT_TRUE(MrvSingletonManager::Get<Mailbox>());
    // Both registries are reached by static calls and don't end with the fixture, so each is
    // emptied here.
    MrvSingletonManager::RemoveAll();
    MRVFramework::SingletonController::RemoveAll();
}

TEST_F(SceneHelpers, TheJugglerPassesTheTimeInThreeRounds)
{
    using namespace MRVFramework;
    // Writes its letter into a shared text and its time into a shared sum, so that one text shows
    // the order of calls across objects and rounds.
    struct Clockwork : Tracked, IAnimatable {
        void AdvanceTime(float inDeltaTime) override { order += name, time += inDeltaTime; }
        char name;
        float& time;
        std::string& order;
        Clockwork(char inName, float& outTime, std::string& outOrder)
            : name(inName), time(outTime), order(outOrder)
        {
        }
    };
    float time = 0;
    std::string order;
    Clockwork a('a', time, order), b('b', time, order);
    MonoJuggler& juggler = MonoJuggler::it();
    juggler.Add(&a, MonoJuggler::POST);
    juggler.Add(&b, MonoJuggler::PREVIOUS);
    // A second entry in the same round is ignored, and the count stays at 1. The same object may
    // still be in another round.
    juggler.Add(&b, MonoJuggler::PREVIOUS);
    juggler.Add(&b, MonoJuggler::POST);
    EXPECT_EQ(juggler.Count(MonoJuggler::PREVIOUS), 1);
    FrameLoop::Step();
    // PREVIOUS calls b, then POST calls a and b as they were added, which makes "bab". Each of the
    // three calls gets the whole DELTA.
    EXPECT_EQ(order, "bab");
    EXPECT_EQ(time, 3 * DELTA);
}
