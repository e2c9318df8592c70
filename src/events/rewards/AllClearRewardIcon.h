#pragma once
#include "engine/SceneObject.h"
#include "foundation/helpers/ItemIdsData.h"

class Animator;
class Canvas;
class Image;
class Label;

/// One reward in a row of them. It stays in its place; its body flies in and away.
class AllClearRewardIcon : public Component {
public:
    /// "1:0:50"
    void SetIcon(std::string_view inItemId);
    /// A reward that is no item: the key of its name, and the address of its picture.
    void SetIcon(std::string_view inItemName, const std::string& inImgUrl);
    /// All zero while it is empty.
    const ItemIdsData& rewardData() const { return _rewardData; }
    void SetLayerOrder(std::string_view inLayer, int inOrder);

    /// Between two places of the world, along a curve, faster and faster.
    void SendTo(Callback<> inCallback, Vec2 inStart, Vec2 inEnd, float inStartScale, float inEndScale,
                float inTime);
    void PlayCreationAnimation();
    void PlayMovingAnimation();
    void PlayHitAnimation();

    /// The first two fade.
    void EnableTextCount();
    void DisableTextCount();
    void HideText();

    void Fields(FieldList& f) override;

private:
    Routine Co_SendTo(Callback<> inCallback, Vec2 inStart, Vec2 inEnd, float inStartScale, float inEndScale,
                      float inTime);
    void ShowName(const std::string& inName);

    Ref<Canvas> _canvas;
    Ref<Image> _icon;
    Ref<SceneObject> _body;
    Ref<Label> _textCount;
    Ref<Animator> _animator;
    ItemIdsData _rewardData;
};
