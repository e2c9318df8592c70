#pragma once
#include "engine/interface/Button.h"

/// A button that clicks when the finger comes down, in the next frame, usable or not; twice a second at most.
class FastButton : public Button {
public:
    void OnPointerDown(const Pointer& inPointer) override;
    void OnPointerClick(const Pointer&) override {}

private:
    Routine Co_Click();

    /// The real time of the last click.
    double _clickedAt = 0;
};
