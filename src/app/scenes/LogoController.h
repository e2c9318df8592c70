#pragma once
#include "engine/SceneObject.h"

/// Shows one logo after the other, and then is gone.
class LogoController : public Component {
public:
    void Fields(FieldList& f) override { f("_logos", _logos); }

protected:
    void OnStart() override { StartRoutine(Co_Show()); }

private:
    Routine Co_Show();

    std::vector<Ref<SceneObject>> _logos;
};
