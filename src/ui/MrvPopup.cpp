#include "ui/MrvPopup.h"
#include "engine/FrameLoop.h"
#include "engine/input/Input.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "foundation/GameServices.h"
#include "foundation/settings/MrvBuildSettings.h"
#include "ui/MrvPopupManager.h"
#include "ui/sound/SoundManager.h"

void MrvPopup::Fields(FieldList& f)
{
    f("dimmed", _isDimmed)("depth", _usableSortingLayerDapth)("open_sound", _openSound)("close_sound",
                                                                                        _closeSound);
}

void MrvPopup::Methods(MethodList& m)
{
    m("AwakeBackgoundAndDimmed",
      &MrvPopup::AwakeBackgoundAndDimmed)("LastOpen", &MrvPopup::LastOpen)("LastClose", &MrvPopup::LastClose);
}

void MrvPopup::OnCreate()
{
    _bg = sceneObject().Find("Background");
    _dimmed = sceneObject().Find("Dimmed");
    if (_dimmed)
        _dimmed->SetActive(_isDimmed);
    _canvasGroup = _bg->GetComponent<CanvasGroup>();
    _popupCanvas = GetComponent<Canvas>();
    _animator = GetComponent<Animator>();
    // Hidden until its opening clip shows it.
    if (_animator && _animator->IsEnabled())
        _popupCanvas->SetEnabled(false);
}

// ---- Opening

void MrvPopup::Open(Callback<const Hashtable&> inCallback, Hashtable inParam)
{
    if (std::exchange(_isOpend, true) || _isClosed)
        return;
    sceneObject().SetActive(true);
    _canvasGroup->SetInteractable(false);
    _callback = std::move(inCallback);
    _param = std::move(inParam);
    PrevOpen();
    // `PrevOpen` has closed it: there was nothing to show.
    if (_isClosed)
        return;
    SetWorldMapUI(this);
    if (IsAnimated())
        _animator->Play("Open");
    else
        LastOpen();
    PlaySound(_openSound);
}

void MrvPopup::SetWorldMapUI(Ref<MrvPopup> inPopup)
{
    if (_popupManager)
        _popupManager->SetWorldMapUI(inPopup);
}

void MrvPopup::LastOpen()
{
    _canvasGroup->SetInteractable(true);
    PostOpen();
    _animating = false;
}

// ---- Closing

void MrvPopup::Close(bool isCallbackEnabled, bool isCanceledNext)
{
    if (_isClosed)
        return;
    if (!isCallbackEnabled)
        _callback = nullptr;
    BeginClosing();
    if (IsAnimated())
        _animator->Play("Close");
    else
        EndClosing(isCanceledNext);
    PlaySound(_closeSound);
}

void MrvPopup::CloseWithoutClosingAnimation()
{
    if (_isClosed)
        return;
    BeginClosing();
    EndClosing(false);
    PlaySound(_closeSound);
}

void MrvPopup::BeginClosing()
{
    _canvasGroup->SetInteractable(false);
    _isClosed = _animating = true;
    if (Input::IsPointerReleased())
        _tap = Input::PointerPosition();
    if (_popupManager)
        _others = _popupManager->Popups();
    PrevClose();
}

void MrvPopup::EndClosing(bool isCanceledNext)
{
    TellClosed();
    if (_popupManager)
        _popupManager->Remove(*this, isCanceledNext, true);
}

namespace {
/// Leaves a copy of the popup's dark in its place, which fades: when another popup follows, nothing flashes
/// between the two. Fingers go through it, but for the second tap of a double click.
void LeaveDark(const SceneObject& inDimmed, const Canvas& inPopup, std::optional<Vec2> inTap)
{
    constexpr float FINGER = 60;
    SceneObject& object = SceneObject::CreateRect("Dark");
    auto& canvas = object.AddComponent<Canvas>();
    canvas.SetViewCamera(inPopup.ViewCamera());
    canvas.SetSortingLayer(inPopup.SortingLayer());
    // The next popup may get the place of this one.
    canvas.SetSortingOrder(inPopup.SortingOrder() - 1);
    const auto dark = inDimmed.Copy(&object).GetOrAddComponent<CanvasGroup>();
    dark->SetTakesHits(false);
    if (inTap) {
        SceneObject& spot = SceneObject::CreateRect("Tapped", &object);
        spot.AddComponent<Image>();
        spot.rectTransform().SetSize({FINGER, FINGER});
        spot.rectTransform().SetAnchoredPosition(canvas.PointOn(object.transform(), *inTap));
    }
    Tween::Fade(*dark, 0, MrvPopup::DARK_SECONDS)
        .SetEase(EEase::IN_QUAD)
        .OnComplete(&object, &SceneObject::Destroy);
}
} // namespace

// Called at the end of the closing clip. The popup that waited behind this one opens before the opener hears
// of the end; without a clip, in `EndClosing`, it is the other way round.
void MrvPopup::LastClose()
{
    PostClose();
    if (_dimmed)
        LeaveDark(*_dimmed, *_popupCanvas, _tap);
    if (_popupManager)
        _popupManager->Remove(*this, false, true);
    TellClosed();
}

// An error of the opener must not keep the popup on the screen.
void MrvPopup::TellClosed()
{
    FrameLoop::Guard([this] { _callback(_param); });
}

void MrvPopup::OnAndroidBackbutton()
{
    if (!_isOpend && MrvBuildSettings::IsDev())
        Services.ShowMessage("팝업에 BACK버튼 설정이 안되어 있습니다.", {});
    else if (!_animating)
        Exit();
}

// ---- Its look and its sounds

void MrvPopup::SetViewCamera(Ref<Camera> inCamera)
{
    UpdateCanvasScaler();
    _popupCanvas->SetViewCamera(inCamera);
}

void MrvPopup::PlaySound(std::string_view inClipAtGroup)
{
    if (!inClipAtGroup.empty())
        SoundManager::Instance().PlayWithClipAtGroup(inClipAtGroup);
}

void MrvPopup::PlaySound(std::string_view inClip, std::string_view inGroup)
{
    SoundManager::Instance().Play(inClip, inGroup);
}

void MrvPopup::ShowDimmedImage(bool bShow)
{
    _dimmed->GetComponent<Image>()->SetEnabled(bShow);
}
