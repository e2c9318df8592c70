#pragma once
#include "engine/SceneObject.h"

class Animator;
class CanvasGroup;
class Figure;
class Image;
class Label;

/// Covers the town for a moment while the friends are at work. Its clip says what is seen, and when it ends.
class WorldMapWaitAMinute : public Component {
public:
    void Play(Callback<> inCallback);

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnLateUpdate() override;

private:
    struct SpineAnimationInfo {
        std::string Key;
        Ref<Figure> Animation;
        void Fields(FieldList& f);
    };
    /// "bear:work1:true,panda:jump1:false": who plays what, and whether it loops.
    void PlaySpineAnimations(std::string_view inEntries);
    /// "WAIT_A_MINUTE:2": the key of a text, and how many dots follow it.
    void ChangeText(std::string_view inKeyAndDots);
    void Finish();

    Ref<Label> _text;
    Ref<Animator> _animator;
    std::vector<SpineAnimationInfo> _animInfos;
    /// All in the second fades with the first.
    Ref<Image> _bg;
    Ref<CanvasGroup> _fadeChildren;
    Callback<> _callback;
};
