#pragma once
#include "engine/interface/Pointers.h"
#include "foundation/lifetimes/MRVBehaviour.h"
#include "puzzle/items/tutorial/IngameTutoSceneData.h"

class Image;
class InGameTutoBubble;
class InGameTutoFinger;

/// What lies over the stage while a lesson plays: the dark with its holes, the bubble and the finger. Dark or
/// not, it keeps taps from all that it hasn't lifted.
class IngameTutorialLayer : public MRVBehaviour, public ClickListener {
public:
    using Holes = std::vector<InGameTutoPunchInfoData>;

    static constexpr float DIMMED_LAYER_FADE_TIME = 0.5f;
    static constexpr const char* TEMPLATE_PATH_NORMAL_BUBBLE =
        "Prefabs/Ingame/UI/Tutorial/Bubble/InGameTutoBubble";

    /// A connected one stays as dark as it is.
    void ShowDimmedLayer(Holes inPunchData, bool isConnectedDimmed);
    void HideDimmedLayer();
    /// Takes away what a scene has placed, but for the lifts that the next one goes on with.
    void Clear(const Holes& inPunchData, bool isConnectedDimmed);
    void OnTouchDimmedLayer();

    void ShowNormalBubble(const InGameTutoNormalBubbleData& inData);
    void HideBubble();
    bool HasOpeningBubble() const;
    void ShowFinger(int inIndex, std::string_view inLabel);
    void HideFinger();

    /// Its end. The bubble lies elsewhere, and may be left there, hidden.
    void Close(bool destroy);

    void OnPointerClick(const Pointer&) override { OnTouchDimmedLayer(); }
    void Fields(FieldList& f) override;

protected:
    void OnLateUpdate() override;

private:
    void AlignWithBoard();
    void AddHole(const SceneObject& inShape, Vec2 inPlace, Vec2 inSize);
    void PlaceLastHole(Vec2 inPlace, Vec2 inSize);
    /// Fills the notches between two holes side by side.
    void SetCrackMask(Vec2 inPlace, int inDirection);
    void AddMaskOnUI(int inId);
    void PlaceOverGoals();

    /// What lies in these three is measured like the board. The rims shine around the holes, which cut them
    /// as they cut the dark: so they follow the outline of all holes together.
    Ref<SceneObject> _maskLayer, _rimLayer, _fingerLayer;
    Ref<SceneObject> _maskTemplate, _crackMaskTemplate, _rimTemplate;
    Ref<Image> _dimmedImage;
    Ref<InGameTutoFinger> _tutoFinger;
    Ref<InGameTutoBubble> _bubble;
    /// Holes, seams and rims.
    std::vector<Ref<SceneObject>> _masks;
    /// The last hole is. They keep to the window's edge, and so does it.
    bool _isOverGoals = false;
    /// Of `InGameTutorialUIMask`.
    std::vector<int> _lifted;
};
