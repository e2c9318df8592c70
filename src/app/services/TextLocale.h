#pragma once
#include "engine/Component.h"

/// Gives the label beside it the text of a key, before it is first seen: <TextLocale key="BT_OK"/>
class TextLocale : public Component {
public:
    void Fields(FieldList& f) override { f("key", _localeText); }

protected:
    void OnCreate() override;

private:
    std::string _localeText;
};
