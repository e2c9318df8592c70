#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Animator;
class Graphic;
class Image;
class Label;
struct InGameTutoNormalBubbleData;

/// What a friend says in a lesson.
class InGameTutoBubble : public MRVBehaviour {
public:
    static constexpr float FADE_TIME = 0.3f;

    void Show(const InGameTutoNormalBubbleData& inData);
    void Hide();
    /// From the call to show it until a little after it has faded in: who taps then hasn't read it.
    bool IsOpening() const { return _isOpening; }

    /// Its place, size and text.
    void SetData(const InGameTutoNormalBubbleData& inData);
    void SetContainer(int inPosType);
    /// Away from the side of a screen with a notch.
    static float GetDeltaX(int inPosType);
    /// Now, or after its delay.
    void ShowByTween(const InGameTutoNormalBubbleData& inData);
    void ShowBubbleByTween(float inTime);
    void HideBubbleByTween(float inTime) { Fade(inTime, false); }
    static void FadeImage(Graphic& ioImage, float inTime, bool isFadeIn);

    /// Derived classes list these, then their own.
    void Fields(FieldList& f) override;

protected:
    Ref<Image> _bubble;

private:
    void Fade(float inTime, bool isFadeIn);

    Ref<Image> _bubbleTail, _nextImage;
    Ref<Label> _text;
    Ref<Animator> _nextAnimator;
    bool _isOpening = false;
};
