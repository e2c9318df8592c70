/*
 * Runs the town scene from taps. OnUpdate sends a tap on a friend to Greet and one on free ground
 * to Co_Walk, while buttons start the dance or open the guest book, whose result comes back
 * through OnBookClosed. The walk and the hiding of the bubble are named routines, so that a new
 * one can stop the one before. _isDancing holds back walks and tricks while the music plays for
 * the dance.
 */
#include "welcome/Welcome.h"
#include "engine/colliders/Collider.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "ui/PopupManager.h"
#include "ui/SoundManager.h"
#include "welcome/PopupGuestBook.h"

COMPONENT(Welcome);

namespace {
constexpr float WALKING_SPEED = 170;
/// Where the ground is free of houses.
constexpr float NEAREST = -290, FARTHEST = 40;

// The name must equal that of the figure, or Greet finds no words for it.
constexpr struct {
    std::string_view name, hello, trick, sound;
} FRIENDS[] = {
    {"Bear", "Hello{0}! Shall we mend the fountain?", "wave1", "Block_Match1"},
    {"Koala", "안녕{0}! 조금만 더 자고 싶어…", "wave1", "Block_Match2"},
    {"Panda", "Hi{0}! Race you to the wheel!", "jump1", "Block_Match3"},
    {"Rabbit", "안녕{0}! 당근 먹을래?", "jump1", "Block_Match4"},
    {"Fox", "Psst{0}… I know where the stars are.", "wave1", "Block_Match5"},
};

void PlayMusic(std::string_view inTune)
{
    SoundManager::Instance().StopGroup("bgm");
    SoundManager::Instance().Play(inTune, "bgm");
}
} // namespace

void Welcome::Fields(FieldList& f)
{
    f("Bear", _leader)("friends", _friends)("Hearts", _hearts)("Bubble", _bubble)("Confetti", _confetti);
    f("BTN_dance", _danceButton);
}

void Welcome::OnStart()
{
    PlayMusic("BGM_Town");
    Say(*_leader, "Welcome to our town! Tap us, or anywhere.");
}

void Welcome::OnUpdate()
{
    for (const auto& each : _friends) {
        const Vec3 place = each->transform().LocalPosition();
        // Depth follows the height on the ground, and is set anew each frame because Co_Walk moves
        // the bear in the plane only.
        each->transform().SetLocalPosition({place.x, place.y, place.y});
    }
    if (const auto popup = PopupManager::Instance().topPopup(); popup && Input::IsPressed(EKey::BACK))
        popup->OnAndroidBackbutton();
    // A tap on an object of the interface is left to that object.
    if (!Input::IsPointerPressed() || Pointers::ObjectUnder(Input::Touches().front().fingerId))
        return;
    const Vec2 place = Camera::Main()->ScreenToWorld(Input::PointerPosition()).XY();
    if (const auto touched = Collider::At(place)) {
        Greet(*touched->GetComponent<Figure>());
    } else if (!_isDancing) {
        StopRoutine("Co_Walk");
        // Only the height is limited: a tap at y = 200 leads the bear to 40.
        StartRoutine(Co_Walk({place.x, std::clamp(place.y, NEAREST, FARTHEST)}), "Co_Walk");
    }
}

// ---- The friends ---------------------------------------------------------------------------------------

void Welcome::Greet(Figure& inFriend)
{
    for (const auto& each : FRIENDS)
        if (each.name == inFriend.Name()) {
            // The space belongs to the name, so "Hello{0}!" becomes "Hello Ann!" with a guest and
            // "Hello!" without one.
            Say(inFriend, Text::Format(each.hello, _guest.empty() ? "" : " " + _guest));
            SoundManager::Instance().Play(each.sound, "sfx_ui");
            if (!_isDancing) {
                inFriend.SetAnimation(each.trick, false);
                inFriend.AddAnimation("idle1", true);
            }
        }
    _hearts->transform().SetPosition(inFriend.BonePosition("head") + Vec3(0, 40, -50));
    // Switched off first, so that the hearts start again even if those of the last greeting are
    // still on.
    _hearts->SetActive(false);
    _hearts->SetActive(true);
}

void Welcome::Say(const Figure& inFriend, std::string_view inText)
{
    const auto label = _bubble->Find("label")->GetComponent<Label>();
    label->SetText(inText);
    // Measured after the text is set: a label 200 wide gets a bubble of 250.
    _bubble->rectTransform().SetSize({label->PreferredWidth() + 50, 62});
    _bubble->transform().SetPosition(inFriend.BonePosition("textballoon1"));
    _bubble->SetActive(true);
    _bubble->transform().SetLocalScale(0.7f);
    Tween::Scale(_bubble->transform(), 1, 0.25f).SetEase(EEase::OUT_BACK);
    // Each new text gets its full four seconds, whatever was left of the last countdown.
    StopRoutine("Co_HideBubble");
    StartRoutine(Co_HideBubble(), "Co_HideBubble");
}

Routine Welcome::Co_HideBubble()
{
    co_await Seconds{4};
    co_await Tween::Scale(_bubble->transform(), 0, 0.15f);
    _bubble->SetActive(false);
}

// Everybody looks to the left unless mirrored.
Routine Welcome::Co_Walk(Vec2 inTo)
{
    Transform& bear = _leader->transform();
    const Vec2 way = inTo - bear.LocalPosition().XY();
    // Taken from y, since the sign of x changes with the direction.
    const float size = bear.LocalScale().y;
    bear.SetLocalScale({way.x > 0 ? -size : size, size, size});
    // A new goal on the way doesn't begin the step again.
    if (_leader->AnimationName() != "walk1")
        _leader->SetAnimation("walk1", true);
    // The last move has to end here, or two would pull at the bear.
    Tween::KillAll(bear);
    // The time grows with the way, so the speed stays the same: 340 units take 2 seconds.
    co_await Tween::LocalMove(bear, inTo, way.Length() / WALKING_SPEED).SetEase(EEase::LINEAR);
    _leader->SetAnimation("idle1", true);
}

void Welcome::Dance(bool inIsOn)
{
    _isDancing = inIsOn;
    // Otherwise the end of the walk would set "idle1" in the middle of the dance.
    StopRoutine("Co_Walk");
    Tween::KillAll(_leader->transform());
    for (const auto& each : _friends)
        each->SetAnimation(inIsOn ? "dance1" : "idle1", true);
    _confetti->SetActive(inIsOn);
    PlayMusic(inIsOn ? "BGM_Ingame" : "BGM_Town");
    _danceButton->sceneObject().Find("label")->GetComponent<Label>()->SetText(inIsOn ? "Rest" : "Dance!");
}

void Welcome::OnButtonEvent(Ref<Button> inButton)
{
    if (inButton == _danceButton)
        Dance(!_isDancing);
    else
        PopupManager::Instance().Show<PopupGuestBook>({}, {this, &Welcome::OnBookClosed},
                                                      {{"guest", _guest}});
}

void Welcome::OnBookClosed(const Hashtable& inParam)
{
    // Stored before the greeting, which already uses the new name.
    _guest = inParam.Get<std::string>("guest");
    for (const auto& each : _friends)
        if (each->Name() == inParam.Get<std::string>("friend"))
            Greet(*each);
}
