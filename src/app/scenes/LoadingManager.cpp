#include "app/scenes/LoadingManager.h"
#include "app/popups/PopupSimple.h"
#include "app/popups/SimpleLoading.h"
#include "base/Log.h"
#include "base/Random.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "foundation/settings/ResourceName.h"
#include "server/client/model/ServerModel.h"
#include "ui/PopupManager.h"
#include "ui/sound/SoundManager.h"

COMPONENT(LoadingManager);

namespace {
bool IsDay()
{
    const TimeSpan zone = DateTime::Now() - DateTime::UtcNow();
    const int hour = (ServerModel::Instance().serverTime() + zone).Hour();
    return hour >= 7 && hour <= 17;
}
} // namespace

LoadingManager& LoadingManager::Instance()
{
    static Ref<LoadingManager> instance;
    if (!instance)
        instance = Scenes::FindComponent<LoadingManager>();
    if (!instance) {
        const auto object = Template::Instantiate("Prefabs/UI/SimpleLoading/Loading");
        object->KeepAcrossScenes();
        instance = object->GetComponent<LoadingManager>();
    }
    return *instance;
}

void LoadingManager::Fields(FieldList& f)
{
    f("_animator", _animator)("IMG_BackGround", IMG_BackGround)("IMG_picture", IMG_picture);
    f("_bg_imgs", _bg_imgs)("_pictures", _pictures)("_walkingBears", _walkingBears)("OBJ_hand", OBJ_hand);
}

void LoadingManager::Methods(MethodList& m)
{
    m("OnAnimationFinished", &LoadingManager::OnAnimationFinished);
}

void LoadingManager::OnShow()
{
    ParkHand();
    IMG_BackGround->SetSprite(_bg_imgs[IsDay() ? 0 : 1]);
    IMG_picture->SetSprite(_pictures[size_t(Random::Int(0, int(_pictures.size())))]);
}

// ---- To another scene

void LoadingManager::LoadScene(std::string_view inSceneName, ELoadingType inLoadingType,
                               Callback<> inCallBack, Callback<> inOnCovered)
{
    // This is the first scene: there is none yet to be covered.
    if (Scenes::ActiveName().empty()) {
        inOnCovered();
        return Scenes::Load(inSceneName, inCallBack);
    }
    // On the way to the title the player has left town and stage: what ends there meanwhile may not lead him
    // elsewhere.
    if (_isSceneLoading && _nextScene == ResourceName::SCENE_TITLE && inSceneName != _nextScene)
        return;
    SimpleLoadingManager::Instance().Hide();
    StopAllRoutines();
    _nextScene = inSceneName;
    _curLoadingType = inLoadingType;
    _isSceneLoading = true;
    _hideSceneCallBack = nullptr;
    Enable(true);
    StartRoutine(Co_Change(std::move(inCallBack), std::move(inOnCovered)));
}

Routine LoadingManager::Co_Change(Callback<> inCallBack, Callback<> inOnCovered)
{
    SoundManager::Instance().Play("UI_Transition", "sfx_ui");
    _walkingBears->SetActive(false);
    co_await Co_Play(GetShownAnimationName(_curLoadingType));
    co_await Seconds{0.1f};
    _walkingBears->SetActive(_curLoadingType == ELoadingType::CENTER_TRANSITION);

    // A dialog that is open now is shown above the overlay, and the change waits for its answer.
    while (const auto dialog = PopupManager::Instance().GetPopup<PopupSimple>()) {
        dialog->Lift();
        if (Input::IsPressed(EKey::BACK))
            PopupManager::Instance().OnAndroidBackButton();
        co_await NextFrame{};
    }
    PopupManager& popups = PopupManager::Instance();
    popups.RemoveWatingRemovalList();
    popups.SetViewCamera(nullptr);
    popups.Clear();
    inOnCovered();
    co_await Seconds{0.4f};
    Log::Info("loadingMAnager  LoadScene : " + _nextScene);
    // When this change is given up, its scene may still come. By then `loading` is gone, so that the change
    // after it doesn't take that scene for its own.
    const Tracked loading;
    Scenes::Load(_nextScene, {&loading, [this] { _isSceneLoading = false; }});
    co_await Until([this] { return !_isSceneLoading; });
    inCallBack();
}

Routine LoadingManager::Co_Play(std::string_view inAnimation)
{
    _isPlayingAnimation = true;
    _animator->Play(inAnimation);
    co_await Until([this] { return !_isPlayingAnimation; });
}

// ---- It is there

void LoadingManager::Hiding(Callback<> inOnCompleted)
{
    if (!IsShowing())
        return inOnCompleted();
    _hideSceneCallBack = std::move(inOnCompleted);
    StartRoutine(Co_Hide());
}

Routine LoadingManager::Co_Hide()
{
    co_await Until([this] { return !_isSceneLoading; });
    co_await Co_Play(GetHiddenAnimationName(_curLoadingType));
    co_await Seconds{0.1f};
    // The callback may begin the next change, so everything is in order before it is called.
    const auto onHidden = std::exchange(_hideSceneCallBack, nullptr);
    Enable(false);
    onHidden();
}
