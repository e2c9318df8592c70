#pragma once
#include "worldmap/bubbles/BaseBubbleUI.h"

class CanvasGroup;
class CharacterObject;
class Label;

/// A balloon that is told by a text what to show.
class TextBubbleUI : public BaseBubbleUI {
public:
    void Show(Callback<> inCallback, const std::string& inText, float inDuration);
    /// Puts it in, and takes the size that it needs.
    virtual void FixBalloonSize(const std::string& inText) = 0;
};

/// A balloon over a friend's head. It fades with him.
class CharacterBubbleUI : public TextBubbleUI {
public:
    void Show(Callback<> inCallback, Ref<CharacterObject> inCharacter, const std::string& inText,
              float inDuration);
    void Fields(FieldList& f) override;

protected:
    /// So far above his head, as clear as he is.
    void Follow(float inUp);

    Ref<CharacterObject> _character;

private:
    Ref<CanvasGroup> _canvasGroup;
};

/// What he says or thinks. It stays on the screen and clear of the HUD and of earlier ones wherever he is; a
/// tap on it brings the camera to him.
class SpeechBubbleUI : public CharacterBubbleUI {
public:
    void FixBalloonSize(const std::string& inText) override;
    /// The room that it takes, in the HUD's units.
    Rect Edges() const;

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void Updater() override;

private:
    void MoveBy(Vec2 inWay);
    void StayInSight();
    void StandAside();
    void PlaceTail(Vec2 inSpeaker);
    void OnTouch();

    Ref<SceneObject> _bg, _tail;
    Ref<Label> _text;
    /// Inside the balloon; and what it keeps free around itself.
    float _topSpace = 0, _rightSpace = 0, _maxTextWidth = 0, _margin = 0;
    /// How far from where it would stand alone.
    float _aside = 0;
    /// It has found room among the others.
    bool _isOpen = false;
};

/// What he feels, as a picture. Its text is the picture's number.
class EmotionBubbleUI : public CharacterBubbleUI {
public:
    void FixBalloonSize(const std::string& inText) override;
    void SetBubbleEmotion(int inId) { SetPicture(*_emotionBubble, std::to_string(inId)); }
    void Fields(FieldList& f) override;

protected:
    void Updater() override;

private:
    Ref<Image> _emotionBubble;
};
