#pragma once
#include "engine/SceneObject.h"

class CanvasGroup;

/// A slower way to another scene than `LoadingManager`'s: a scene of its own fades in over the old one, and
/// out over the new one.
class LoadingScene : public Component {
public:
    static void LoadScene(std::string_view sceneName);
    /// The scene that was left last in this way.
    static inline std::string currentScene;

    void Fields(FieldList& f) override;

protected:
    void OnStart() override { StartRoutine(Co_Change()); }

private:
    Routine Co_Change();

    static inline std::string _nextScene;
    Ref<CanvasGroup> canvasGroup;
};
