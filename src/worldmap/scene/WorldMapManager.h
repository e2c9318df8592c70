#pragma once
#include "engine/motion/Figure.h"
#include "foundation/lifetimes/MRVBehaviour.h"

/// The town that the player comes home to. A tap on one of the friends is answered, and a tap on the ground
/// leads the bear there.
class WorldMapManager : public MRVBehaviour {
public:
    void Fields(FieldList& f) override;

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    void WelcomeHome();
    void Greet(Figure& inFriend);
    void Say(const Figure& inFriend, std::string_view inText);
    Routine Co_Walk(Vec2 inTo);
    Routine Co_HideBubble();

    Ref<Figure> _leader;
    std::vector<Ref<Figure>> _friends;
    Ref<SceneObject> _hearts, _bubble;
};
