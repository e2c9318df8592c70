/*
 * Shows one story picture at a time and calls back when it has gone. Show starts the animation,
 * whose clip calls OnAfterShow; after the delay a tap is accepted, and Hide plays the closing
 * animation, whose clips lead to OnPutAway and OnAfterHide. Until then a tap brings up an alert at
 * the pointer.
 */
#include "story/panels/PictureUI.h"
#include "app/bundles/WorldMapAssetBundleManager.h"
#include "app/popups/small/TouchAlert.h"
#include "engine/input/Input.h"
#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "foundation/GameServices.h"
#include "worldmap/map/TownAssets.h"
#include "worldmap/town/WorldMapManager.h"

COMPONENT(PictureUI);

namespace {
constexpr const char* BUNDLE = "pictures";
}

void PictureUI::Fields(FieldList& f)
{
    f("_picture", _picture)("_animator", _animator)("_next", _next)("_touchAlert", _touchAlert);
}

void PictureUI::Methods(MethodList& m)
{
    m("OnClick", &PictureUI::OnClick)("OnAfterShow", &PictureUI::OnAfterShow)(
        "OnPutAway", &PictureUI::OnPutAway)("OnAfterHide", &PictureUI::OnAfterHide);
}

void PictureUI::Show(Callback<> inCallback, const std::string& inPictureName,
                     const std::string& inShownAnimationName, const std::string& inHiddenAnimationName,
                     float inDelayTime, const std::vector<std::string>& inTouchAlerts)
{
    sceneObject().SetActive(true);
    // A wait left over from the picture before would make this one touchable too early.
    StopAllRoutines();
    _touchAlert->SetLocales(inTouchAlerts);
    _touchAlert->Reset();
    _touchAlert->SetCamera(WorldMapManager::Instance->uiCamera);
    SetTouchable(false);
    _endAnimationName = inHiddenAnimationName;
    _delayTime = inDelayTime;
    // The picture before this one is over.
    std::exchange(_callback, std::move(inCallback))();
    if (const auto sprite = TownAssets::GetSprite(BUNDLE, inPictureName)) {
        _picture->SetSprite(sprite);
        _picture->SetNativeSize();
    } else {
        Log::Error("There is no picture " + inPictureName);
    }
    _animator->Rebind();
    _animator->Play(inShownAnimationName);
    // Without such a state no clip will call OnAfterShow, and the picture could never be tapped
    // away.
    if (!_animator->HasState(inShownAnimationName))
        OnAfterShow();
}

Routine PictureUI::Co_BecomeTouchable()
{
    // SetTouchable clears this flag again. With a delay of 2, taps get the alert for two seconds;
    // with 0, the flag is set and cleared in one go and no alert shows.
    _touchAlertEnabled = true;
    if (_delayTime > 0)
        co_await Seconds{_delayTime};
    SetTouchable(true);
}

void PictureUI::SetTouchable(bool inIsTouchable)
{
    _touchable = inIsTouchable;
    _touchAlertEnabled = false;
    _next->SetActive(inIsTouchable);
}

void PictureUI::OnLateUpdate()
{
    if (_touchAlertEnabled && Input::IsPointerReleased() && _touchAlert->Play("Play"))
        _touchAlert->SetPosition(Input::PointerPosition());
}

void PictureUI::OnClick()
{
    if (_touchable)
        Hide(false);
}

void PictureUI::Hide(bool inForce)
{
    // With no closing animation there is no clip to call OnAfterHide, so it is called here.
    if ((!_touchable && !inForce) || !_animator->HasState(_endAnimationName))
        return OnAfterHide();
    StopAllRoutines();
    SetTouchable(false);
    _animator->Rebind();
    _animator->Play(_endAnimationName);
}

// The callback comes last: it may show the next picture.
void PictureUI::OnAfterHide()
{
    SetTouchable(false);
    WorldMapAssetBundleManager::Instance()->RemoveAssetBundle(Services.AssetbundleUrl(BUNDLE));
    _touchAlert->Stop();
    sceneObject().SetActive(false);
    OnPutAway();
}

void PictureUI::OnPutAway()
{
    // Emptied before it is called: the clip may get here first and OnAfterHide again later, and
    // the callback may itself call Show, which stores a new one.
    std::exchange(_callback, {})();
}
