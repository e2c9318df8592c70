#pragma once
#include "engine/SceneObject.h"

/// Finds scene objects by name, and finds them again at once.
class SceneObjectManager {
public:
    static SceneObjectManager& it();

    /// A live object of that exact name; "A/B/C" goes on below the first. None when there is none. One that
    /// was found stays the answer as long as it lives.
    Ref<SceneObject> GetObject(const std::string& inName);

private:
    std::unordered_map<std::string, Ref<SceneObject>> _dic;
};
/// What the level editor calls it.
using GameObjectManager = SceneObjectManager;

namespace SceneObjectName {
/// Darkens the screen behind popups.
constexpr const char* DIMMED_HELPER = "DimmedHelper";
} // namespace SceneObjectName
