#pragma once
#include "engine/interface/Button.h"
#include "engine/motion/Figure.h"
#include "foundation/Hashtable.h"

/// The friends in the small town that the program shows when no other scene is asked for. A tap on one of
/// them is answered, a tap on the ground leads the bear there, and a guest book introduces everybody.
class Welcome : public Component, public ButtonListener {
public:
    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    void Greet(Figure& inFriend);
    void Say(const Figure& inFriend, std::string_view inText);
    void Dance(bool inIsOn);
    void OnBookClosed(const Hashtable& inParam);
    Routine Co_Walk(Vec2 inTo);
    Routine Co_HideBubble();

    Ref<Figure> _leader;
    std::vector<Ref<Figure>> _friends;
    Ref<SceneObject> _hearts, _confetti, _bubble;
    Ref<Button> _danceButton;
    std::string _guest;
    bool _isDancing = false;
};
