#pragma once
#include "engine/draw/Sprite.h"
#include "ui/MrvPopup.h"

class Figure;
class Image;
class Stack;
namespace ServerStatics {
struct SettingCreator;
}

/// The credits: a paw switches a television on, zaps through the rows of `setting_creator`, and switches it
/// off.
class PopupCreator : public MrvPopup {
public:
    void OnButtonEvent(Ref<Button>) override { Close(); }
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override { StartRoutine(Co_Credits()); }
    void PrevClose() override { StopAllRoutines(); }

private:
    /// Who did what, and the space above them.
    struct Line {
        Ref<SceneObject> space;
        Ref<Label> job, name;
        void Fields(FieldList& f) { f("space", space)("job", job)("name", name); }
    };

    Routine Co_Credits();
    Routine Co_Zap(const char* inTvAnimation);
    void ShowRow(const ServerStatics::SettingCreator& inRow);

    std::vector<Line> _lines;
    Ref<Image> IMG_tv;
    Ref<Stack> RT_CreatorGroup;
    Ref<Figure> spine_tv, spine_hand;
    /// One for each row.
    std::vector<Asset<Sprite>> m_tv;
};
