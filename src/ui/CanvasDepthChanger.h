#pragma once
#include "engine/interface/Canvas.h"
#include "engine/motion/Tween.h"

// Popups publish these to the canvases of the counters and bars around them. An Id names one canvas; where it
// may name several, they are separated by "," without blanks.

/// Lifts canvases, mostly above the popup that says it. What each was before is remembered.
struct MessageDepth {
    std::string Id, SortingLayerName;
    int SortingOrder = 0;
    bool Interactable = true;
};
/// Gives canvases back what they were before the last `MessageDepth`.
struct MessagePop {
    std::string Id;
};
/// Puts one canvas back to where it belongs, whatever was remembered.
struct MessageReset {
    std::string Id;
};
/// Asks where in the world the thing is that one canvas shows: coins fly there.
struct MessagePosition {
    std::string Id;
    ::Callback<Vec3> Callback;
};

/// Lets popups lift the canvas on its object by name:
///
///     Publish(MessageDepth{"Heart,Cash", sortingLayerName(), sortingOrder() + 1, true});
///     …
///     Publish(MessagePop{"Heart,Cash"});
class CanvasDepthChanger : public Component {
public:
    /// Derived classes list these, then their own.
    void Fields(FieldList& f) override { f("id", _id)("position", _positionTarget); }

protected:
    /// Derived classes that override it call it.
    void OnCreate() override;

private:
    void OnChangeDepth(const MessageDepth& inMessage);
    void OnPopDepth(const MessagePop& inMessage);
    void OnReset(const MessageReset& inMessage);
    void OnGetPosition(const MessagePosition& inMessage);
    void Set(std::string_view inLayer, int inOrder, bool inIsInteractable);

    std::string _id;
    /// What positions are asked of; none for the object itself.
    Ref<SceneObject> _positionTarget;

    struct State {
        std::string layer;
        int order;
        bool isInteractable, isActive;
    };
    std::vector<State> _stack;
    Tween _fall;
    Ref<Canvas> _canvas;
};
