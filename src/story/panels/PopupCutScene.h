#pragma once
#include "ui/MrvPopup.h"

class Figure;

/// Plays the animations "cut1", "cut2" and so on of one figure, and closes after the last.
class PopupCutScene : public MrvPopup {
public:
    /// Texts: the id of a bundle, and the name of a template in it.
    enum class EParam { S_ASSETBUNDLE_PATH, S_PREFAB_NAME };

    void OnNext();
    void Fields(FieldList& f) override;

protected:
    void PostOpen() override;

private:
    std::string Cut(int inIndex) const { return "cut" + std::to_string(inIndex); }

    Ref<SceneObject> _pivot;
    /// None until it is loaded.
    Ref<Figure> _skeleton;
    int _animationIndex = 1;
    bool _complete = false;
};
