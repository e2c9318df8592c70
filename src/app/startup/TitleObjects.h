#pragma once
#include "engine/SceneObject.h"

class Figure;

/// Fills the title scene, one template a frame. The first title of a process has the logos over it.
class TitleSceneLoader : public Component {
public:
    static inline bool HasShownLogos = false;
    void Fields(FieldList& f) override { f("_loadingPathArr", _loadingPathArr); }

protected:
    void OnStart() override { StartRoutine(Co_Load()); }

private:
    Routine Co_Load();

    std::vector<std::string> _loadingPathArr;
};

/// Turns and turns.
class TitleBall : public Component {
protected:
    void OnUpdate() override;
};

/// Stands and waits; now and then, and when he is tapped, he stretches.
class TitleCharacter : public Component {
public:
    void ResetIdleMotion();
    void OnClick();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override { m("OnClick", &TitleCharacter::OnClick); }

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    void OnComplete(const std::string& inAnimation);

    /// Seconds from one stretch to the next.
    float _minIdleMotionTime = 0, _maxIdleMotionTime = 0;
    Ref<Figure> _animation;
    float _curidleMotionTime = 0;
};
