#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Figure;

/// The picture at the right of the board. Its things answer a tap, and hold a surprise for who taps them five
/// times in a row. Their colliders are named with their numbers: "ball_0".
class InGameBGMotion : public MRVBehaviour {
public:
    static constexpr int MULTIPLE_TOUCH_COUNT = 5;
    /// The longest pause in a row of taps, in seconds.
    static constexpr float MULTIPLE_TOUCH_TIME = 1;

    void DisplayIdle();
    /// Nothing for a kind below 0.
    void DisplayShakeAnimation(int inType);
    /// With setDisplaying nothing else starts until it has ended.
    void Display(std::string inLabel, bool inLoop, bool setDisplaying);

    /// A tap on a thing.
    void DisplayTouchAnimation(int inAnimationId);
    void DisplaySound(int inLastTouchObjectId, bool isMultipleTouch);
    /// -1 when the name doesn't end in a number.
    static int GetClickedObjectId(std::string_view inName);

    void Fields(FieldList& f) override;

protected:
    void OnUpdate() override;

private:
    void AnimationComplete(const std::string& inLabel);

    Ref<Figure> _skeleton;
    std::string _playingLabel;
    bool _isDisplaying = false;
    int _lastTouchObjectId = -1, _lastTouchObjectCount = 0;
    double _lastTouchObjectTime = 0;
};
