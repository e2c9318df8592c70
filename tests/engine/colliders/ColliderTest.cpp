/*
 * Checks which points shapes contain, in what order overlapping colliders are found, and what a
 * trigger tells its listeners. Add hangs a collider on a new child of the fixture's object, At
 * lists the names found at a point, topmost first, and Guard gathers visits as "+name" and
 * "-name".
 */
#include "engine/colliders/Collider.h"
#include "../TestFrames.h"
#include "engine/draw/SpriteRenderer.h"

namespace {
class ColliderTest : public TestFrames {
protected:
    template <class T> T& Add(std::string_view inName, Vec2 inPlace)
    {
        SceneObject& child = SceneObject::Create(inName, object);
        child.transform().SetLocalPosition(inPlace);
        return child.AddComponent<T>();
    }
    static std::string At(Vec2 inPoint)
    {
        std::string names;
        for (const auto& each : Collider::AllAt(inPoint))
            names += each->Name() + " ";
        return names;
    }
};

class Guard : public Component, public TriggerListener {
public:
    void OnTriggerEnter(Ref<Collider> inOther) override { heard += "+" + inOther->Name(); }
    void OnTriggerExit(Ref<Collider> inOther) override { heard += "-" + inOther->Name(); }
    std::string heard;
};

// T must be exactly the type of the field, as its address is cast without a check. A name that no
// field has changes nothing.
template <class T> void Set(Component& outComponent, std::string_view inField, T inValue)
{
    ForEachField(outComponent, [&](std::string_view inName, const FieldType&, void* outField) {
        if (inName == inField)
            *static_cast<T*>(outField) = inValue;
    });
}
} // namespace

TEST_F(ColliderTest, ShapesMoveTurnAndGrowWithTheirObject)
{
    Collider& box = Add<BoxCollider>("box", {100, 0});
    EXPECT_TRUE(box.Contains({145, 45}));
    EXPECT_FALSE(box.Contains({100, 60}));
    box.transform().SetLocalAngle(45);
    EXPECT_FALSE(box.Contains({145, 45}));
    // Turned by 45 degrees, the box no longer holds (145, 45), which is 64 from the centre along
    // one axis, but does hold (100, 60), which is 42 along both. With x doubled it also reaches
    // (160, 60), 85 away along that axis.
    EXPECT_TRUE(box.Contains({100, 60}));
    box.transform().SetLocalScale({2, 1, 1});
    EXPECT_TRUE(box.Contains({160, 60}));

    auto& bay = Add<PolygonCollider>("bay", {0, 300});
    // The points are relative to the object at y 300. At local y 70 the notch runs from x 18.75 to
    // 81.25, so 10 and 90 lie in the shape and 50 between its arms.
    bay.SetPoints({{0, 0}, {100, 0}, {100, 100}, {50, 20}, {0, 100}});
    EXPECT_TRUE(bay.Contains({10, 370}) && bay.Contains({90, 370}));
    EXPECT_FALSE(bay.Contains({50, 370})) << "inside the bay";
}

TEST_F(ColliderTest, TheTopmostIsFoundFirst)
{
    Add<CircleCollider>("tree", {0, 0}).sceneObject().AddComponent<SpriteRenderer>().SetSortingOrder(1);
    Add<CircleCollider>("ground", {10, 0}).sceneObject().AddComponent<SpriteRenderer>().SetSortingOrder(-4);
    SceneObject& bird = Add<CircleCollider>("bird", {0, 10}).sceneObject();
    // The bird has no renderer of its own; its place in the order comes from the body below it.
    SceneObject::Create("body", bird).AddComponent<SpriteRenderer>().SetSortingOrder(2);
    EXPECT_EQ(At({0, 0}), "bird tree ground ");
    EXPECT_EQ(Collider::At({55, 0})->Name(), "ground");
    EXPECT_FALSE(Collider::At({500, 0}));
    bird.SetActive(false);
    EXPECT_EQ(At({0, 0}), "tree ground ");
}

TEST_F(ColliderTest, ATriggerReportsEachVisitOnce)
{
    Collider& area = Add<CircleCollider>("area", {0, 0});
    Set(area, "trigger", true);
    Guard& guard = area.sceneObject().AddComponent<Guard>();
    Collider& bear = Add<BoxCollider>("bear", {300, 0});
    Add<BoxCollider>("far", {-300, 0});

    FrameLoop::Steps(2);
    bear.transform().SetLocalPosition({70, 0, 0});
    FrameLoop::Steps(2);
    EXPECT_EQ(guard.heard, "+bear");
    bear.transform().SetLocalPosition({170, 0, 0});
    FrameLoop::Steps(2);
    EXPECT_EQ(guard.heard, "+bear-bear");

    bear.transform().SetLocalPosition({0, 0, 0});
    FrameLoop::Step();
    bear.sceneObject().SetActive(false);
    FrameLoop::Steps(2);
    EXPECT_EQ(guard.heard, "+bear-bear+bear-bear") << "who is hidden has left";
}
