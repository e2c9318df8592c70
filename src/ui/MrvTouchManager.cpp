#include "ui/MrvTouchManager.h"

MrvTouchManager& MrvTouchManager::it()
{
    static MrvTouchManager manager;
    return manager;
}

// Whoever asks first hears of this frame already.
MrvTouchManager::MrvTouchManager()
{
    Input::Sampled.Add(this, &MrvTouchManager::Update);
    Update();
}

void MrvTouchManager::Update()
{
    for (auto& touches : _touches)
        touches.clear();
    if (isMultiTouch) {
        for (const Touch& touch : Input::Touches())
            _touches[size_t(touch.phase)].push_back(touch);
    } else if (const Touch* touch = Input::PrimaryTouch()) {
        _touches[size_t(touch->phase)].push_back({0, touch->position, touch->delta, touch->phase});
    }
    for (size_t phase = 0; phase < _touches.size(); ++phase)
        if (!_touches[phase].empty())
            _callbacks(ETouchPhase(phase), _touches[phase]);
}

int TouchUtil::TouchCount()
{
    return int(std::ranges::count_if(Input::Touches(), &Touch::IsDown));
}

std::optional<Touch> TouchUtil::GetTouch0()
{
    const auto first = std::ranges::find_if(Input::Touches(), &Touch::IsDown);
    return first == Input::Touches().end() ? std::nullopt : std::optional(*first);
}

Vec2 TouchUtil::AverageTouchPos()
{
    const auto touches = Input::Touches();
    Vec2 sum;
    for (const Touch& touch : touches)
        sum = sum + touch.position;
    return touches.empty() ? sum : sum / float(touches.size());
}
