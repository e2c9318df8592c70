#pragma once
#include "engine/interface/Button.h"
#include "puzzle/items/tutorial/InGameTutoBubble.h"

class Sprite;
struct InGameTutoSpecialBubbleData;
template <class T> class Asset;

/// A bubble with pictures of goals under its text.
class InGameTutoSpecialBubbleType0 : public InGameTutoBubble, public ButtonListener {
public:
    void Show(const InGameTutoSpecialBubbleData& inData);
    void OnClicked();

    void SetImage(const InGameTutoSpecialBubbleData& inData);
    /// By the key of a goal.
    static Asset<Sprite> GetSprite(int inId);
    /// Two or three stand side by side; any other number lies on one spot.
    static Vec2 GetImagePos(int inNumber, int inCount);
    void ShowImageByTween(float inDelay);
    void FadeImages();

    void OnButtonEvent(Ref<Button>) override { OnClicked(); }
    void Fields(FieldList& f) override;

private:
    Ref<SceneObject> _imageContainer;
};

/// A small one beside the cleaner's gauge. A tap shows the pictures that explain the cleaner.
class InGameTutoSpecialBubbleType6 : public MRVBehaviour, public ButtonListener {
public:
    void Show(const InGameTutoSpecialBubbleData& inData);
    void OnClicked();

    void OnButtonEvent(Ref<Button>) override { OnClicked(); }
    void Fields(FieldList& f) override;

protected:
    void OnUpdate() override;

private:
    Ref<Label> _text;
};

/// Makes them, and remembers only the newest: one that another has followed stays for the rest of the stage.
class SpecialBubbleController {
public:
    static constexpr const char *BUBBLE_TEXT_AND_IMAGE_VERTICAL =
                                    "Prefabs/Ingame/UI/Tutorial/Bubble/InGameTutoSpecialBubbleType0",
                                *BUBBLE_CLEANER_TUTO_CHECK_AGAIN =
                                    "Prefabs/Ingame/UI/Tutorial/Bubble/InGameTutoSpecialBubbleType6";

    void Show(const InGameTutoSpecialBubbleData& inData);
    void Hide();
    bool HasOpeningBubble() const { return _bubbleType0 && _bubbleType0->IsOpening(); }
    /// Forgets them; they go with the scene.
    void Clear() { *this = {}; }

private:
    Ref<SceneObject> _bubble;
    Ref<InGameTutoSpecialBubbleType0> _bubbleType0;
};
