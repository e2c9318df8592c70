#pragma once
#include "engine/draw/Sprite.h"
#include "foundation/lifetimes/MRVBehaviour.h"

class Animator;
class Image;

/// What is seen while one scene gives way to the next: a postcard, or the friends who walk through the dark.
enum class ELoadingType { DAILY_PICTURE, CENTER_TRANSITION };

/// Every change of scenes goes through this overlay. It covers the screen, takes the old scene's popups down,
/// and stays until the new scene says that it is ready to be seen:
///
///     LoadingManager::Instance().LoadScene(ResourceName::SCENE_WORLDMAP, ELoadingType::DAILY_PICTURE);
///     …
///     LoadingManager::Instance().Hiding();
class LoadingManager : public MRVBehaviour {
public:
    static LoadingManager& Instance();
    /// Makes it in advance, switched off.
    static void Initialize() { Instance(); }
    void Enable(bool inIsOn) { sceneObject().SetActive(inIsOn); }

    /// inOnCovered is called when nobody sees the old scene any more, the time to take it apart; inCallBack
    /// when the new scene's objects are there. A change that is still under way is given up, and calls nobody
    /// back; on the way to the title any other is dropped instead.
    void LoadScene(std::string_view inSceneName, ELoadingType inLoadingType, Callback<> inCallBack = {},
                   Callback<> inOnCovered = {});
    /// Calls back when nothing covers the screen any more: at once when nothing does.
    void Hiding(Callback<> inOnCompleted = {});
    /// From `LoadScene` until the screen is free again. Fingers and keys mean nothing meanwhile.
    bool IsShowing() const { return sceneObject().IsActive(); }

    /// From `LoadScene` until the new scene's objects are there.
    bool IsSceneLoading() const { return _isSceneLoading; }

    /// How each kind of change begins and ends: states of the overlay's machine.
    static std::string_view GetShownAnimationName(ELoadingType inType)
    {
        return inType == ELoadingType::CENTER_TRANSITION ? "ShowDimmed" : "Show";
    }
    static std::string_view GetHiddenAnimationName(ELoadingType inType)
    {
        return inType == ELoadingType::CENTER_TRANSITION ? "HideDimmed" : "Hide";
    }

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnShow() override;
    void OnHide() override { ParkHand(); }

private:
    Routine Co_Change(Callback<> inCallBack, Callback<> inOnCovered);
    Routine Co_Hide();
    Routine Co_Play(std::string_view inAnimation);
    /// The machine calls it at the end of each animation.
    void OnAnimationFinished() { _isPlayingAnimation = false; }
    /// Out of sight, wherever an animation has left it.
    void ParkHand() { OBJ_hand->SetAnchoredPosition({-1000, -2000}); }

    Ref<Animator> _animator;
    Ref<RectTransform> OBJ_hand;
    Ref<Image> IMG_BackGround, IMG_picture;
    /// By day and by night.
    std::vector<Asset<Sprite>> _bg_imgs;
    /// One of them is drawn each time.
    std::vector<Asset<Sprite>> _pictures;
    Ref<SceneObject> _walkingBears;

    std::string _nextScene;
    bool _isPlayingAnimation = false, _isSceneLoading = false;
    ELoadingType _curLoadingType = ELoadingType::DAILY_PICTURE;
    Callback<> _hideSceneCallBack;
};
