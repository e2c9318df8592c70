#pragma once
#include "engine/interface/CanvasPart.h"
#include "engine/interface/Pointers.h"
#include "foundation/lifetimes/MRVBehaviour.h"

/// A scroll bar that is seen while its table view moves. It stands beside the canvas group that it fades.
class MRVScrollBarExtention : public MRVBehaviour {
public:
    void Show() { _currentShowTime = SHOW_TIME; }

protected:
    void OnCreate() override { _canvasGroup = GetComponent<CanvasGroup>(); }
    void OnUpdate() override;

private:
    static constexpr float SHOW_TIME = 0.1f;
    float _currentShowTime = 0;
    Ref<CanvasGroup> _canvasGroup;
};

/// Shows the scroll bars of the scroll view on its object while a finger is on it, and a moment longer.
class MRVScrollBarHandler : public Component, public PressListener, public DragListener {
public:
    void OnPointerDown(const Pointer&) override { _curWaitingTime = _waitingTime; }
    void OnPointerUp(const Pointer&) override { _curWaitingTime = 0; }
    void OnDrag(const Pointer&) override { _curWaitingTime = _waitingTime; }

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override;
    void OnUpdate() override;

private:
    void SetAlpha(float inAlpha);

    float _hanledAlphaValuePerSec = 5, _maxAlpha = 1, _minAlpha = 0, _waitingTime = 0.2f;
    std::vector<Ref<CanvasGroup>> _scrollBars;
    float _currentAlpha = 0, _curWaitingTime = 0;
};
