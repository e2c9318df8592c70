#include "ui/MRVScrollBarExtention.h"
#include "engine/Clock.h"
#include "engine/interface/ScrollView.h"

COMPONENT(MRVScrollBarExtention);
COMPONENT(MRVScrollBarHandler);

void MRVScrollBarExtention::OnUpdate()
{
    _currentShowTime -= Clock::SmoothDelta();
    const float step = _currentShowTime > 0 ? 0.1f : -0.1f;
    _canvasGroup->SetAlpha(std::clamp(_canvasGroup->Alpha() + step, 0.0f, 1.0f));
}

void MRVScrollBarHandler::Fields(FieldList& f)
{
    f("alpha_per_second", _hanledAlphaValuePerSec)("max_alpha", _maxAlpha)("min_alpha", _minAlpha);
    f("waiting_time", _waitingTime)("bars", _scrollBars);
}

void MRVScrollBarHandler::OnCreate()
{
    if (_scrollBars.empty())
        for (const auto& bar : sceneObject().GetComponentsBelow<ScrollBar>())
            _scrollBars.push_back(bar->GetOrAddComponent<CanvasGroup>());
    SetAlpha(_minAlpha);
}

void MRVScrollBarHandler::OnUpdate()
{
    const float step = _hanledAlphaValuePerSec * Clock::SmoothDelta();
    if (_curWaitingTime > 0 && _currentAlpha < _maxAlpha)
        SetAlpha(std::min(_currentAlpha + step, _maxAlpha));
    if (_currentAlpha == _maxAlpha)
        _curWaitingTime -= Clock::SmoothDelta();
    if (_curWaitingTime <= 0 && _currentAlpha > _minAlpha)
        SetAlpha(std::max(_currentAlpha - step, _minAlpha));
}

void MRVScrollBarHandler::SetAlpha(float inAlpha)
{
    _currentAlpha = inAlpha;
    for (const auto& bar : _scrollBars)
        bar->SetAlpha(inAlpha);
}
