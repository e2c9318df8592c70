#pragma once
#include "ui/MrvPopupManager.h"

/// The popup stack of the game.
class PopupManager : public MrvPopupManager {
public:
    static PopupManager& Instance();
    /// The game's stack needs no setting up.
    void Initialize() {}

protected:
    /// All popups of the game come from its package: throws.
    void LoadFromUrl(Callback<Ref<SceneObject>> inCallback, std::string_view inUrlPath, bool inSync) override;
};
