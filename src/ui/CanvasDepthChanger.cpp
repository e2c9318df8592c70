/*
 * Listens for messages that name its id and keeps a stack of the states its canvas had.
 * MessageDepth pushes the present state and lifts the canvas. MessagePop takes the last state off
 * and gives back hits and activity at once, but layer and order only when the pause in _fall ends.
 * So whatever changes the stack first completes or kills _fall.
 */
#include "ui/CanvasDepthChanger.h"
#include "base/Event.h"
#include "ui/MrvPopup.h"

COMPONENT(CanvasDepthChanger);

namespace {
size_t CountIn(const std::string& inIds, const std::string& inId)
{
    const auto ids = Text::Split(inIds, ',');
    // An empty list names nobody, not even a canvas whose id is empty.
    return inIds.empty() ? 0 : size_t(std::count(ids.begin(), ids.end(), inId));
}
} // namespace

void CanvasDepthChanger::OnCreate()
{
    Messages<MessageDepth>().Add(this, &CanvasDepthChanger::OnChangeDepth);
    Messages<MessagePop>().Add(this, &CanvasDepthChanger::OnPopDepth);
    Messages<MessageReset>().Add(this, &CanvasDepthChanger::OnReset);
    Messages<MessagePosition>().Add(this, &CanvasDepthChanger::OnGetPosition);
    Messages<MessageOpenedPopup>().Add(this, [this](const MessageOpenedPopup&) { _fall.Complete(); });
    _canvas = GetComponent<Canvas>();
}

// A list that names it twice takes two messages to be undone.
void CanvasDepthChanger::OnChangeDepth(const MessageDepth& inMessage)
{
    for (size_t count = CountIn(inMessage.Id, _id); count > 0; --count) {
        // While a fall is pending the canvas still has its lifted layer, which would be remembered
        // here as the one to go back to.
        _fall.Complete();
        _stack.push_back({_canvas->SortingLayer(), _canvas->SortingOrder(), _canvas->TakesHits(),
                          sceneObject().IsActiveSelf()});
        Set(inMessage.SortingLayerName, inMessage.SortingOrder, inMessage.Interactable);
        sceneObject().SetActive(true);
    }
}

// Below the dark that a popup leaves behind it would blink: it stays in front until that has gone, or another
// popup comes.
void CanvasDepthChanger::OnPopDepth(const MessagePop& inMessage)
{
    for (size_t count = CountIn(inMessage.Id, _id); count > 0 && !_stack.empty(); --count) {
        _fall.Complete();
        const State state = std::move(_stack.back());
        _stack.pop_back();
        _canvas->SetTakesHits(state.isInteractable);
        sceneObject().SetActive(state.isActive);
        _fall = Tween::Pause(MrvPopup::DARK_SECONDS).OnComplete(this, [=, this] {
            Set(state.layer, state.order, state.isInteractable);
        });
    }
}

void CanvasDepthChanger::OnReset(const MessageReset& inMessage)
{
    // The whole Id is compared, so "Heart,Cash" resets neither "Heart" nor "Cash".
    if (inMessage.Id != _id)
        return;
    // Left running, the pause would later put the popped layer over the one set here.
    _fall.Kill();
    Set("UI", 1, true);
    _stack.clear();
}

void CanvasDepthChanger::OnGetPosition(const MessagePosition& inMessage)
{
    if (inMessage.Id == _id)
        inMessage.Callback((_positionTarget ? *_positionTarget : sceneObject()).transform().Position());
}

void CanvasDepthChanger::Set(std::string_view inLayer, int inOrder, bool inIsInteractable)
{
    _canvas->SetSortingLayer(inLayer);
    _canvas->SetSortingOrder(inOrder);
    _canvas->SetTakesHits(inIsInteractable);
}
