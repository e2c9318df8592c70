#include "worldmap/bubbles/BaseBubbleUI.h"
#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "ui/sound/SoundManager.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/town/WorldMapManager.h"

void BaseBubbleUI::Fields(FieldList& f)
{
    f("_animator", _animator);
}

void BaseBubbleUI::Methods(MethodList& m)
{
    m("OnAfterOpened", &BaseBubbleUI::OnAfterOpened)("OnAfterClosed", &BaseBubbleUI::OnAfterClosed);
}

void BaseBubbleUI::Show(Callback<> inCallback, float inDuration)
{
    _callback = std::move(inCallback);
    _duration = inDuration;
    auto& moved = WorldCameraController::Instance()->OnLateUpdated;
    moved.Remove(this, &BaseBubbleUI::OnCameraMoved);
    moved.Add(this, &BaseBubbleUI::OnCameraMoved);
    OnCameraMoved({});
}

// A bubble that waits for room makes its sound only when it opens.
void BaseBubbleUI::OnCameraMoved(Vec3)
{
    Updater();
    if (!_isHeard && sceneObject().IsActiveSelf()) {
        _isHeard = true;
        SoundManager::Instance().PlayWithClipAtGroup("Char_Talk_Balloon@sfx_ui");
    }
}

void BaseBubbleUI::OnAfterOpened()
{
    if (_duration > 0)
        StartRoutine(Co_Wait());
}

Routine BaseBubbleUI::Co_Wait()
{
    co_await Seconds(_duration);
    Close();
}

void BaseBubbleUI::Close()
{
    _animator->Rebind();
    _animator->Play("Close");
}

void BaseBubbleUI::ForceClose()
{
    StopAllRoutines();
    _animator->Stop();
    OnAfterClosed();
}

void BaseBubbleUI::OnAfterClosed()
{
    if (const auto camera = WorldCameraController::Instance())
        camera->OnLateUpdated.Remove(this, &BaseBubbleUI::OnCameraMoved);
    std::exchange(_callback, {})();
}

void BaseBubbleUI::SetPosition(Vec3 inPosition)
{
    sceneObject().rectTransform().SetAnchoredPosition(
        WorldMapManager::Instance->ConvertWorldToCanvasPosition(inPosition));
}

void BaseBubbleUI::SetPicture(Image& ioImage, std::string_view inId)
{
    ioImage.SetSprite(Sprite::Load(Text::Format("Image/WorldMap/Common/bubble_{0}", inId)));
    ioImage.SetNativeSize();
}
