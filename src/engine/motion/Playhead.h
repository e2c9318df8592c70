#pragma once
#include "base/Common.h"

/// How far a motion is. After a frame of any length it names all that was passed on the way, one by one and
/// in the order of time; of more than a hundred loops only the last hundred.
class Playhead {
public:
    /// Marks before inTime were passed already.
    template <class Mark>
    void Start(const std::vector<Mark>& inMarks, float inLength, bool inIsLoop, float inTime = 0)
    {
        *this = {};
        _length = inLength;
        _isLoop = inIsLoop;
        SetTime(inMarks, inTime);
    }
    template <class Mark> void SetTime(const std::vector<Mark>& inMarks, float inTime)
    {
        _time = inTime;
        for (_nextMark = 0; _nextMark < inMarks.size() && inMarks[_nextMark].time < inTime;)
            ++_nextMark;
    }
    void Pass(float inSeconds)
    {
        // A downloaded file may ask for any speed and any length. No frame may take for ever over it.
        constexpr float A_DAY = 86'400, MOST_LOOPS = 100;
        _time += std::fmin(inSeconds, A_DAY);
        if (_isLoop && _length > 0 && _time > MOST_LOOPS * _length)
            _time = MOST_LOOPS * _length + std::fmod(_time, _length);
    }

    enum EPassed { NOTHING, MARK, END };
    /// To be asked until it is nothing. inMarks are in the order of their times. An end comes with each loop.
    template <class Mark> EPassed Next(const std::vector<Mark>& inMarks, const Mark*& outMark)
    {
        if (_nextMark < inMarks.size() && inMarks[_nextMark].time <= _time)
            return outMark = &inMarks[_nextMark++], MARK;
        // A loop without length is a pose that lasts.
        if (_isOver || _time < _length || (_isLoop && _length == 0))
            return NOTHING;
        _overrun = _time - _length;
        _isOver = !_isLoop;
        if (_isLoop) {
            _time = _overrun;
            _nextMark = 0;
            ++_loops;
        }
        return END;
    }

    /// Within the present loop; grows on after the end.
    float Time() const { return _time; }
    /// In lengths since the start: 1 is the end.
    float Part() const { return _loops + (_length > 0 ? _time / _length : 1); }
    /// The end was passed, and it is no loop.
    bool IsOver() const { return _isOver; }
    /// What of the time was left when the last end was passed.
    float Overrun() const { return _overrun; }

private:
    float _length = 0, _time = 0, _overrun = 0;
    int _loops = 0;
    size_t _nextMark = 0;
    bool _isLoop = false, _isOver = false;
};
