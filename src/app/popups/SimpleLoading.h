#pragma once
#include "engine/SceneObject.h"

/// The busy spinner over the whole screen. It keeps fingers away at once, and is seen after a moment: what is
/// quick doesn't flicker. `Services.ShowLoading` reaches it from everywhere.
class SimpleLoading : public Component {
public:
    void Show();
    /// Once is enough, however often it was shown.
    void Hide() { sceneObject().SetActive(false); }
    bool IsShowing() const { return sceneObject().IsActive(); }

    void Fields(FieldList& f) override { f("OBJ_short", OBJ_short)("OBJ_normal", OBJ_normal); }

private:
    Routine Co_Show();

    /// For the first half second, and from then on.
    Ref<SceneObject> OBJ_short, OBJ_normal;
};

namespace SimpleLoadingManager {
SimpleLoading& Instance();
}
