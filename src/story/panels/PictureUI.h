#pragma once
#include "engine/Component.h"

/// Shows a picture of the story. Not built yet: it calls back at once.
class PictureUI : public Component {
public:
    void Show(Callback<> inCallback, const std::string&, const std::string&, const std::string&, float,
              const std::vector<std::string>&)
    {
        inCallback();
    }
    void Hide(bool /*inForce*/) {}
};
