#pragma once
#include "engine/Component.h"

class Animator;
class Image;
class TouchAlert;

/// A picture of the story over the whole town, until the player taps it.
class PictureUI : public Component {
public:
    /// Calls back when it has gone. For inDelayTime after it has come, a tap gets one of the alerts instead.
    void Show(Callback<> inCallback, const std::string& inPictureName,
              const std::string& inShownAnimationName, const std::string& inHiddenAnimationName,
              float inDelayTime, const std::vector<std::string>& inTouchAlerts);
    /// Before it can be tapped it goes without its animation, unless forced.
    void Hide(bool inForce);
    void OnClick();

    // The clips call these.
    void OnAfterShow() { StartRoutine(Co_BecomeTouchable()); }
    /// Calls back, while the dark may still be fading.
    void OnPutAway();
    void OnAfterHide();

    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void OnLateUpdate() override;

private:
    Routine Co_BecomeTouchable();
    void SetTouchable(bool inIsTouchable);

    Ref<Image> _picture;
    Ref<Animator> _animator;
    Ref<SceneObject> _next;
    Ref<TouchAlert> _touchAlert;
    Callback<> _callback;
    std::string _endAnimationName = "HidePop";
    float _delayTime = 0;
    bool _touchable = false, _touchAlertEnabled = false;
};
