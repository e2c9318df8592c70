#include "worldmap/bubbles/CharacterBubbleUI.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ExtensionMethod.h"
#include "worldmap/bubbles/BubbleGuard.h"
#include "worldmap/camera/WorldCameraController.h"
#include "worldmap/camera/WorldTouchController.h"
#include "worldmap/characters/CharacterObject.h"
#include "worldmap/town/WorldMapManager.h"

COMPONENT(SpeechBubbleUI);
COMPONENT(EmotionBubbleUI);

namespace {
/// How near to the balloon's sides its tail may come, and how far left of the middle it turns round.
constexpr float TAIL_INSET = 65, TAIL_TURN = 20;
constexpr float CAMERA_SPEED = 2000;

/// How far a stretch has to move to lie inside another. Of one that is too long the lower end counts first.
float WayInto(float inLow, float inLength, float inRoomLow, float inRoomLength)
{
    return inLow < inRoomLow ? inRoomLow - inLow : std::min(0.f, inRoomLow + inRoomLength - inLow - inLength);
}

bool Overlap(const Rect& inOne, const Rect& inOther)
{
    return inOne.x < inOther.x + inOther.width && inOther.x < inOne.x + inOne.width &&
           inOne.y < inOther.y + inOther.height && inOther.y < inOne.y + inOne.height;
}

/// How far to one side a balloon stands clear of these others: as it did before, or nearly so. None when it
/// would leave the screen, or stand beside its speaker.
std::optional<float> WayAside(const Rect& inOwn, float inBefore, const std::vector<Rect>& inTaken,
                              const Rect& inScreen)
{
    constexpr float TOUCH = 1;
    std::vector<float> ways{inBefore};
    for (const Rect& other : inTaken)
        ways.insert(ways.end(), {other.x - inOwn.width - inOwn.x, other.x + other.width - inOwn.x});
    std::ranges::sort(ways, {}, [=](float inWay) { return std::abs(inWay - inBefore); });
    const auto isFree = [&](float inWay) {
        const Rect place{inOwn.x + inWay + TOUCH, inOwn.y, inOwn.width - 2 * TOUCH, inOwn.height};
        return std::abs(inWay) < inOwn.width / 2 &&
               WayInto(place.x, place.width, inScreen.x, inScreen.width) == 0 &&
               std::ranges::none_of(inTaken, [&](auto& inOther) { return Overlap(place, inOther); });
    };
    const auto found = std::ranges::find_if(ways, isFree);
    return found == ways.end() ? std::nullopt : std::optional(*found);
}
} // namespace

void TextBubbleUI::Show(Callback<> inCallback, const std::string& inText, float inDuration)
{
    FixBalloonSize(inText);
    BaseBubbleUI::Show(std::move(inCallback), inDuration);
}

void CharacterBubbleUI::Show(Callback<> inCallback, Ref<CharacterObject> inCharacter,
                             const std::string& inText, float inDuration)
{
    _character = inCharacter;
    TextBubbleUI::Show(std::move(inCallback), inText, inDuration);
}

void CharacterBubbleUI::Fields(FieldList& f)
{
    TextBubbleUI::Fields(f);
    f("_canvasGroup", _canvasGroup);
}

void CharacterBubbleUI::Follow(float inUp)
{
    SetPosition(_character->balloonPosition() + Vec2{0, inUp});
    _canvasGroup->SetAlpha(_character->CurrentAlpha());
}

// ---- Speech

void SpeechBubbleUI::Fields(FieldList& f)
{
    CharacterBubbleUI::Fields(f);
    f("_bg", _bg)("_tail", _tail)("_text", _text);
    f("_topSpace", _topSpace)("_rightSpace", _rightSpace)("_maxTextWidth", _maxTextWidth)("_margin", _margin);
}

void SpeechBubbleUI::Methods(MethodList& m)
{
    BaseBubbleUI::Methods(m);
    m("OnTouch", &SpeechBubbleUI::OnTouch);
}

void SpeechBubbleUI::FixBalloonSize(const std::string& inText)
{
    _text->SetText(inText);
    RectTransform& box = _text->sceneObject().rectTransform();
    const float width = std::min(_maxTextWidth, std::ceil(_text->PreferredWidth()));
    box.SetSize({width, 0});
    box.SetSize({width, _text->PreferredHeight()});
    _bg->rectTransform().SetSize(box.AnchoredPosition() + box.Size() + Vec2{_rightSpace, _topSpace});
}

// Of the open balloon, so that it doesn't wander while it grows.
Rect SpeechBubbleUI::Edges() const
{
    const Rect balloon = _bg->rectTransform().Bounds();
    const Vec2 at =
        sceneObject().rectTransform().AnchoredPosition() + _bg->rectTransform().AnchoredPosition();
    return {at.x + balloon.x - _margin, at.y + balloon.y - _margin, balloon.width + 2 * _margin,
            balloon.height + 2 * _margin};
}

void SpeechBubbleUI::Updater()
{
    // Who has left before his turn says nothing any more.
    if (!_character)
        return _isOpen ? void() : ForceClose();
    Follow(0);
    const Vec2 speaker = sceneObject().rectTransform().AnchoredPosition();

    StayInSight();
    StandAside();
    StayInSight();
    PlaceTail(speaker);
}

void SpeechBubbleUI::StayInSight()
{
    const WorldMapManager& town = *WorldMapManager::Instance;
    const Rect screen = town.BubbleUITransform()->rectTransform().Bounds(), own = Edges();
    MoveBy({WayInto(own.x, own.width, screen.x, screen.width),
            WayInto(own.y, own.height, screen.y, screen.height)});
    for (const auto& guard : town.BubbleGuards())
        MoveBy(guard->Push(Edges()));
}

// Who speaks later leaves the others their place. Without room beside them he waits, unless they go on for
// ever.
void SpeechBubbleUI::StandAside()
{
    if (!_isOpen)
        sceneObject().SetSiblingIndex(SIZE_MAX);
    std::vector<Rect> taken;
    bool areEnding = true;
    const auto hud = sceneObject().Parent();
    for (const auto& bubble : hud->GetComponentsBelow<SpeechBubbleUI>()) {
        if (bubble == this)
            break;
        if (bubble->_isOpen) {
            taken.push_back(bubble->Edges());
            areEnding &= bubble->EndsByItself();
        }
    }
    const auto way = WayAside(Edges(), _aside, taken, hud->rectTransform().Bounds());
    _isOpen |= way || taken.empty() || !areEnding;
    _aside = way.value_or(_aside);
    sceneObject().SetActive(_isOpen);
    MoveBy({_aside, 0});
}

void SpeechBubbleUI::MoveBy(Vec2 inWay)
{
    RectTransform& own = sceneObject().rectTransform();
    own.SetAnchoredPosition(own.AnchoredPosition() + inWay);
}

void SpeechBubbleUI::PlaceTail(Vec2 inSpeaker)
{
    const Rect edges = Edges();
    const float reach = std::max(0.f, edges.width / 2 - TAIL_INSET);
    const float x = std::clamp(inSpeaker.x - edges.Center().x, -reach, reach);
    const bool isOnTop = inSpeaker.y > edges.y + edges.height;
    RectTransform& tail = _tail->rectTransform();
    tail.SetAnchors({0.5f, float(isOnTop)}, {0.5f, float(isOnTop)});
    tail.SetAnchoredPosition({x, 0});
    tail.SetLocalScale({x > -TAIL_TURN ? -1.f : 1.f, isOnTop ? -1.f : 1.f, 1});
}

void SpeechBubbleUI::OnTouch()
{
    if (!_character || !WorldTouchController::Instance()->TouchEnable() || Services.IsStoryPlaying())
        return;
    WorldCameraController& camera = *WorldCameraController::Instance();
    const Vec2 place = _character->transform().Position().XY();
    const float distance = (place - camera.CameraPosition().XY()).Length();
    camera.StopTweens();
    camera.CancelDrag();
    camera.DoMove(distance / CAMERA_SPEED, place.x, place.y, EEase::OUT_SINE, {});
}

// ---- Emotions

void EmotionBubbleUI::Fields(FieldList& f)
{
    CharacterBubbleUI::Fields(f);
    f("_emotionBubble", _emotionBubble);
}

void EmotionBubbleUI::FixBalloonSize(const std::string& inText)
{
    SetBubbleEmotion(ExtensionMethod::IntValue(inText));
}

void EmotionBubbleUI::Updater()
{
    if (_character)
        Follow(10);
}
