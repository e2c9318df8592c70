#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"

class Button;
class Image;
class InGamePassiveItemHandler;
class InGameTutoFinger;
class Label;

class InGameItemTutoBubble : public MRVBehaviour {
public:
    void SetText(std::string_view inText);

    void Fields(FieldList& f) override;

private:
    Ref<Label> _text;
};

/// The lesson of an item that is chosen before a stage, over the popup from which that stage begins: the
/// item's lock opens, a bubble tells what it does, and a finger points at it until it is taken along.
class InGameItemTutorial : public MRVBehaviour {
public:
    /// Published when the player has taken the item.
    struct InGameItemTutoMsg {
        int itemId = 0;
    };

    void Init(SceneObject& inParent, Ref<InGamePassiveItemHandler> inItemHandler);
    void RunTutorial(int inItemId);

    void SetTutoDimmedImage(Callback<> onDimmed);
    void ShowTutorialBubble(int inItemId);
    /// At a place in the world.
    void ShowArrow(Vec3 inPosition);
    /// So far from it in the popup's units: those of the world change with the town's camera.
    void ShowArrowBeside(Vec3 inPosition, Vec2 inOffset);
    /// Lifts it above the dark.
    static void ChangeButtonSortingOrder(Button& ioButton);

    void Fields(FieldList& f) override;

private:
    void OnUnlocked();

    Ref<InGameItemTutoBubble> _bubble;
    Ref<InGameTutoFinger> _arrow;
    Ref<Image> _dimmedImage;
    int _itemId = 0, _bubbleId = 0;
    Ref<InGamePassiveItemHandler> _itemHandler;
};
