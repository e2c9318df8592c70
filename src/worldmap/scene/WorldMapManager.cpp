#include "worldmap/scene/WorldMapManager.h"
#include "app/popups/SimplePopup.h"
#include "app/scenes/LoadingManager.h"
#include "app/scenes/SceneParam.h"
#include "engine/colliders/Collider.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/interface/Label.h"
#include "engine/interface/Pointers.h"
#include "engine/motion/Tween.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "puzzle/session/InGameDataManager.h"
#include "ui/PopupManager.h"
#include "ui/SoundManager.h"

COMPONENT(WorldMapManager);

namespace {
constexpr float WALKING_SPEED = 170;
/// Where the ground is free of houses and buttons.
constexpr float NEAREST = -195, FARTHEST = 40;

constexpr struct {
    std::string_view name, hello, trick, sound;
} FRIENDS[] = {
    {"Bear", "HELLO_BEAR", "wave1", "Block_Match1"},   {"Koala", "HELLO_KOALA", "wave1", "Block_Match2"},
    {"Panda", "HELLO_PANDA", "jump1", "Block_Match3"}, {"Rabbit", "HELLO_RABBIT", "jump1", "Block_Match4"},
    {"Fox", "HELLO_FOX", "wave1", "Block_Match5"},
};

/// What the bear says to who comes home: by `SceneParam::EReason`.
constexpr std::string_view WELCOMES[] = {"WELCOME_HOME", "WELCOME_CLEARED", "WELCOME_NOT_CLEARED",
                                         "WELCOME_HOME"};

void Play(Figure& inFriend, std::string_view inTrick)
{
    inFriend.SetAnimation(inTrick, false);
    inFriend.AddAnimation("idle1", true);
}
} // namespace

void WorldMapManager::Fields(FieldList& f)
{
    f("Bear", _leader)("friends", _friends)("Hearts", _hearts)("Speech/Bubble", _bubble);
}

void WorldMapManager::OnStart()
{
    Input::SetMultiTouch(true);
    SoundManager::Instance().StopGroup("bgm");
    SoundManager::Instance().Play("BGM_Town", "bgm");
    LoadingManager::Instance().Hiding({this, &WorldMapManager::WelcomeHome});
}

void WorldMapManager::WelcomeHome()
{
    const auto reason = SceneParamManager::Instance().GetParam().defaultParam;
    Say(*_leader, ProjectExtensions::Locale(WELCOMES[reason]));
    if (reason == SceneParam::STAGE_CLEARED)
        for (const auto& each : _friends)
            Play(*each, "cheer1");
    if (std::exchange(InGameDataManager::It().StageClearInfoUpdated, false))
        SimplePopup::Alert("POPUP_TEXT_ABNORMAL_DESC", {}, {.titleText = "POPUP_TEXT_ABNORMAL_TITLE"});
}

void WorldMapManager::OnUpdate()
{
    for (const auto& each : _friends) {
        const Vec3 place = each->transform().LocalPosition();
        each->transform().SetLocalPosition({place.x, place.y, place.y});
    }
    if (LoadingManager::Instance().IsShowing())
        return;
    if (Input::IsPressed(EKey::BACK) && !Services.IsLoading())
        PopupManager::Instance().OnAndroidBackButton();
    if (!Input::IsPointerPressed() || Pointers::ObjectUnder(Input::Touches().front().fingerId))
        return;
    const Vec2 place = Camera::Main()->ScreenToWorld(Input::PointerPosition()).XY();
    if (const auto touched = Collider::At(place)) {
        Greet(*touched->GetComponent<Figure>());
    } else {
        StopRoutine("Co_Walk");
        StartRoutine(Co_Walk({place.x, std::clamp(place.y, NEAREST, FARTHEST)}), "Co_Walk");
    }
}

// ---- The friends

void WorldMapManager::Greet(Figure& inFriend)
{
    for (const auto& each : FRIENDS)
        if (each.name == inFriend.Name()) {
            Say(inFriend, ProjectExtensions::Locale(each.hello));
            SoundManager::Instance().Play(each.sound, "sfx_ui");
            Play(inFriend, each.trick);
        }
    _hearts->transform().SetPosition(inFriend.BonePosition("head") + Vec3(0, 40, -50));
    _hearts->SetActive(false);
    _hearts->SetActive(true);
}

void WorldMapManager::Say(const Figure& inFriend, std::string_view inText)
{
    const auto label = _bubble->Find("label")->GetComponent<Label>();
    label->SetText(inText);
    _bubble->rectTransform().SetSize({label->PreferredWidth() + 50, 62});
    _bubble->transform().SetPosition(inFriend.BonePosition("textballoon1"));
    _bubble->SetActive(true);
    _bubble->transform().SetLocalScale(0.7f);
    Tween::Scale(_bubble->transform(), 1, 0.25f).SetEase(EEase::OUT_BACK);
    StopRoutine("Co_HideBubble");
    StartRoutine(Co_HideBubble(), "Co_HideBubble");
}

Routine WorldMapManager::Co_HideBubble()
{
    co_await Seconds{4};
    co_await Tween::Scale(_bubble->transform(), 0, 0.15f);
    _bubble->SetActive(false);
}

// Everybody looks to the left unless mirrored.
Routine WorldMapManager::Co_Walk(Vec2 inTo)
{
    Transform& bear = _leader->transform();
    const Vec2 way = inTo - bear.LocalPosition().XY();
    const float size = bear.LocalScale().y;
    bear.SetLocalScale({way.x > 0 ? -size : size, size, size});
    if (_leader->AnimationName() != "walk1")
        _leader->SetAnimation("walk1", true);
    Tween::KillAll(bear);
    co_await Tween::LocalMove(bear, inTo, way.Length() / WALKING_SPEED).SetEase(EEase::LINEAR);
    _leader->SetAnimation("idle1", true);
}
