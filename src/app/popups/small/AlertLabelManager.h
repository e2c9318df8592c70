#pragma once
#include "engine/interface/Label.h"

/// Says something on the scene's label "AlertLabel", and lets it fade.
class AlertLabelManager {
public:
    static AlertLabelManager& it();
    void ShowAlert(std::string_view inText);

private:
    Ref<Label> _labelText;
};
