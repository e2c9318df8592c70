#pragma once
#include "ui/MrvPopupManager.h"

/// The popup stack of the game.
class PopupManager : public MrvPopupManager {
public:
    static PopupManager& Instance();

protected:
    /// All popups of the game come from its package: throws.
    void LoadFromUrl(Callback<Ref<SceneObject>> inCallback, std::string_view inUrlPath, bool inSync) override;
};
