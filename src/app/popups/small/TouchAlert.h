#pragma once
#include "engine/SceneObject.h"

class Animator;
class Camera;
class Label;

/// A word that rises from under a finger that has come too early: each time the next of a list. Its template
/// is "Prefabs/Indicator/TouchAlert", with the animation "Play".
class TouchAlert : public Component {
public:
    /// Keys of texts.
    void SetLocales(std::vector<std::string> inLocales) { _locales = std::move(inLocales); }
    void Reset();
    /// What the points of the screen are seen through; none for the main camera.
    void SetCamera(Ref<Camera> inCamera) { _camera = inCamera; }
    void SetPosition(Vec2 inScreenPosition);
    /// False when it has nothing to say, or is still saying something.
    bool Play(std::string_view inAnimationName);
    void Stop() { sceneObject().SetActive(false); }

    void Fields(FieldList& f) override;

protected:
    void OnCreate() override { Stop(); }

private:
    Ref<Animator> _animator;
    Ref<Label> _text;
    std::vector<std::string> _locales;
    Ref<Camera> _camera;
    size_t _index = 0;
};
