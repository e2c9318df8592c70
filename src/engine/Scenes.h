#pragma once
#include "base/Event.h"
#include "engine/SceneObject.h"

/// The loaded scenes, and searches over all that lies in them and over the objects kept across scenes.
///
/// A scene is a template "Scenes/{name}" whose children become the scene's top objects. Each scene has a
/// hidden root; objects without a parent of their own lie under the root of the active scene.
class Scenes {
public:
    /// Replaces all loaded scenes on the next frame. What was kept across scenes stays. inLoaded is called
    /// when the new scene's objects are there.
    static void Load(std::string_view inName, Callback<> inLoaded = {});
    /// Adds a scene to the loaded ones on the next frame.
    static void LoadOnTop(std::string_view inName, Callback<> inLoaded = {});
    static void Unload(std::string_view inName);
    /// Puts all that lies in a loaded scene into another one, which takes its place.
    static void Merge(std::string_view inName, std::string_view inInto);
    static const std::string& ActiveName();
    /// Raised with the name for each load, before the load's own callback.
    static Event<const std::string&> Loaded;

    /// The first live object of that exact name, active or not. "A/B/C" goes on below the first.
    static Ref<SceneObject> FindObject(std::string_view inName);
    template <class T> static std::vector<Ref<T>> FindComponents()
    {
        std::vector<Ref<T>> found;
        ForEachTop([&](SceneObject& inTop) {
            auto below = inTop.GetComponentsBelow<T>();
            found.insert(found.end(), below.begin(), below.end());
        });
        return found;
    }
    /// None when there is none; switched-off ones are found as well.
    template <class T> static Ref<T> FindComponent()
    {
        const auto found = FindComponents<T>();
        return found.empty() ? nullptr : found.front();
    }

    static void ForEachTop(const std::function<void(SceneObject&)>& inCall);

private:
    friend class SceneObject;
    friend class FrameLoop;
    /// Carries out what Load, LoadOnTop and Unload asked for.
    static void Change();
    static SceneObject* RootOf(std::string_view inName);
    static SceneObject& ActiveRoot();
    static SceneObject& KeptRoot();
    static std::unique_ptr<SceneObject> MakeRoot(std::string_view inName);
    static void Fill(SceneObject& inRoot, const std::string& inName);
    static void End(const std::function<bool(const std::string&)>& inIsMeant);
};
