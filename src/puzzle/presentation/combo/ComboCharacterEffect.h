#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Figure;
class Label;

/// A friend who pops up at the end of a chain, cheers, and is gone again.
class ComboCharacterEffect : public MRVBehaviour {
public:
    static constexpr const char *LABEL_NAME_SHOW = "start1", *LABEL_NAME_HIDE = "";

    void Show(Callback<> onShown);
    void Hide();
    void OnAnimationComplete(const std::string& inAnimation);

    void Fields(FieldList& f) override;

private:
    /// The friend, the banner with his word, and the rays behind it. The effect is over when friend and
    /// banner have ended; the rays just go round. Banner and rays may be missing.
    Ref<Figure> _skeleton, _textSkeleton, _bubbleSkeleton;
    Ref<Label> _txtWord;
    /// The key of what he shouts.
    std::string _word;
    int _displayCount = 0;
    Callback<> _callback;
};
