/*
 * Stages a talk: portraits and pictures are brought to the wanted state first, and the text is
 * typed once they have answered. `PlayScript` gives `SetCharacter` and `SetCharacterBG` a callback
 * each from one `Gathering`, which calls `CalcContentsText` when both are through; that starts
 * `Co_Page`, which plays the box's animation and then types. The next line is compared with the
 * two maps of what is on the screen, so an entry leaves its map when its exit begins, not when it
 * ends. `Exit` takes the same path with empty lists, then closes.
 */
#include "story/talk/PopupTalkBox.h"
#include "app/bundles/WorldMapAssetBundleManager.h"
#include "engine/Clock.h"
#include "engine/draw/Sprite.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/data/rows/World.h"
#include "ui/PopupAttribute.h"

POPUP(PopupTalkBox, .local_path = "Prefabs/UI/Popup/WorldMap/PopupTalkBox");

namespace {
constexpr int SLOTS_PER_SIDE = PopupTalkBox::MAX_CHARACTER_POSITION_COUNT / 2;
const Vec3 FOCUS_SCALE{1, 1, 1}, NO_FOCUS_SCALE{0.8f, 0.8f, 1};
/// The height from which a portrait rises.
constexpr float CHARACTER_INIT_POSITION_VALUE = -300;
constexpr float FOCUSING_TIME = 0.5f;
/// Above the popup's own canvas.
constexpr int DEFAULT_CHARACTER_SORTING_ORDER = 1, FOCUSING_CHARACTER_SORTING_ORDER = 15,
              BOX_SORTING_ORDER = 40;
constexpr Color CLEAR{1, 1, 1, 0};

/// Calls back when it has gone out of scope, and all whom it has asked to have answered.
class Gathering {
public:
    // Two requests make a count of 3, with the gathering's own. That one is given back in the
    // destructor, so a request answered at once can't bring the count to 0 while others are still
    // to be made. With no request the callback runs right in the destructor.
    explicit Gathering(Callback<> inCallback) : _callback(std::move(inCallback)) {}
    ~Gathering() { _own(); }
    // Each result must be called exactly once, or the callback comes too early or never. The count
    // is shared, so answers may come after the gathering is gone.
    Callback<> Expect() const
    {
        ++*_missing;
        return Callback<>::Free([missing = _missing, callback = _callback] {
            if (--*missing == 0)
                callback();
        });
    }

private:
    const Callback<> _callback;
    const std::shared_ptr<int> _missing = std::make_shared<int>();
    // Has to stay the last member: `Expect` uses the two above while this one is initialised.
    const Callback<> _own = Expect();
};

template <class T> Asset<T> Bundled(std::string_view inName)
{
    const auto asset = WorldMapAssetBundleManager::Instance()->GetObject<T>(
        Services.AssetbundleUrl(PopupTalkBox::BUNDLE), inName);
    if (!asset)
        Log::Error(Text::Format("There is no \"{0}\" for the talk box", inName));
    return asset;
}

bool IsLeft(int inSlot)
{
    return inSlot < SLOTS_PER_SIDE;
}
} // namespace

void PopupTalkBox::Fields(FieldList& f)
{
    DialoguePopup::Fields(f);
    f("_talkBox", _talkBox)("_group", _group)("_textTitle", _textTitle)("_textSubTitle", _textSubTitle);
    f("_tails", _tails)("_characterPositions", _characterPositions);
    f("_characterBGPositions", _characterBGPositions)("_characterBGs", _characterBGs);
}

// ---- The popup

void PopupTalkBox::PrevOpen()
{
    _group->SetActive(false);
    DialoguePopup::PrevOpen();
    _talkBox->SetSortingLayer(sortingLayerName());
    // A portrait reaches at most 15 + 5 = 20 above the popup's order, so the box at 40 covers it.
    _talkBox->SetSortingOrder(sortingOrder() + BOX_SORTING_ORDER);
    ClearPage();
}

void PopupTalkBox::PostOpen()
{
    GetParam<Callback<PopupTalkBox&>>(EParam::C_OPENED_CALLBACK)(*this);
}

void PopupTalkBox::OnUpdate()
{
    for (auto& [name, portrait] : _characterAnimationInfos)
        portrait.Tint(Clock::Delta());
    DialoguePopup::OnUpdate();
}

void PopupTalkBox::Exit()
{
    // The raised flag also makes `CreateCharacter` and `ShowCharacterBG` answer without showing
    // anything, so a portrait that was changing sides doesn't come back.
    if (std::exchange(_isLeaving, true))
        return;
    _page.Stop();
    ClearPage();
    _group->SetActive(false);
    const Gathering gone({this, [this] { Close(); }});
    SetCharacterBG(gone.Expect(), {});
    SetCharacter(gone.Expect(), {});
}

void PopupTalkBox::LastClose()
{
    DialoguePopup::LastClose();
    GetParam<Callback<>>(EParam::C_CLOSED_CALLBACK)();
}

// ---- A line

void PopupTalkBox::PlayScript(const CharacterInfos& inCharacterInfos,
                              const CharacterBGInfos& inCharacterBGInfos,
                              const std::string& inTalkCharacterName, std::string_view inSubTitle,
                              std::string_view inContents, std::string_view inSoundName, float inDelayTime,
                              float inScriptSpeed)
{
    _page.Stop();
    _group->SetActive(false);
    BeginLine(inContents, inSoundName, inDelayTime, inScriptSpeed);
    uiGroup->SetInteractable(false);
    // One who isn't among the portraits still gets a title, the text of that key, and the tail
    // points left.
    const CharacterInfo* speaker = inCharacterInfos.Find(inTalkCharacterName);
    _textTitle->SetText(speaker ? GetCharacterName(speaker->CharacterName)
                                : ProjectExtensions::Locale(inTalkCharacterName));
    _textSubTitle->SetText(inSubTitle);
    _isLeft = !speaker || IsLeft(speaker->PoistionIndex);
    _tails[0]->SetActive(_isLeft);
    _tails[1]->SetActive(!_isLeft);

    const Gathering atRest({this, &PopupTalkBox::CalcContentsText});
    SetCharacter(atRest.Expect(), inCharacterInfos);
    SetCharacterBG(atRest.Expect(), inCharacterBGInfos);
}

void PopupTalkBox::CalcContentsText()
{
    _page.Stop();
    if (!_isLeaving)
        _page = StartRoutine(Co_Page());
}

Routine PopupTalkBox::Co_Page()
{
    ClearPage();
    _group->SetActive(true);
    const auto animator = GetComponent<Animator>();
    const char* const state = _isLeft ? "TalkLeft" : "TalkRight";
    animator->Play(state);
    // Also over when the animator has gone on to another state, whose time says nothing about this
    // one.
    co_await Until([=] { return animator->StateName() != state || animator->StateTime() >= 1; });
    uiGroup->SetInteractable(true);
    co_await NextFrame{};
    // `PrevClose` raises the flag without stopping this routine.
    if (!_isLeaving)
        TypePage();
}

void PopupTalkBox::End()
{
    // The portraits stay for the next line. The box goes before the base reports, as a handler may
    // begin that line.
    _group->SetActive(false);
    DialoguePopup::End();
}

std::string PopupTalkBox::GetCharacterName(std::string_view inCharacterId)
{
    return ProjectExtensions::Locale(RowOf(inCharacterId) ? RowOf(inCharacterId)->name : inCharacterId);
}

// ---- Portraits

void PopupTalkBox::SetCharacter(Callback<> inCallback, const CharacterInfos& inInfos)
{
    const Gathering atRest(std::move(inCallback));
    for (const auto& [key, info] : inInfos) {
        // Portraits are kept by `CharacterName`, while the last loop asks `inInfos` by key: the
        // two must be equal, or one just created is sent away again.
        CharacterAnimationInfo* portrait = _characterAnimationInfos.Find(info.CharacterName);
        if (info.PoistionIndex < 0 || info.PoistionIndex >= MAX_CHARACTER_POSITION_COUNT)
            Log::Error(
                Text::Format("The talk box has no slot {0} for {1}", info.PoistionIndex, info.CharacterName));
        else if (portrait)
            MoveCharacter(atRest.Expect(), *portrait, info);
        else
            CreateCharacter(atRest.Expect(), info);
    }
    // A copy, since `RemoveCharacter` takes entries out of the map.
    for (const auto& [name, portrait] :
         std::vector(_characterAnimationInfos.begin(), _characterAnimationInfos.end()))
        if (!inInfos.Has(name))
            RemoveCharacter(atRest.Expect(), name);
}

void PopupTalkBox::CreateCharacter(Callback<> inCallback, const CharacterInfo& inInfo)
{
    // With a row, "Abc_SkeletonData" becomes "Abc"; without one the name itself is asked for in
    // the bundle.
    const auto* row = RowOf(inInfo.CharacterName);
    const auto original = Bundled<SceneObject>(
        row ? Text::Replace(row->dialog_skeleton_data_name, "_SkeletonData", "") : inInfo.CharacterName);
    // An answer is owed here too, or the line would never start.
    if (!original || _isLeaving)
        return inCallback();
    SceneObject& object = original->Copy(_characterPositions[inInfo.PoistionIndex]);
    RectTransform& place = object.rectTransform();
    place.SetLocalAngles({0, IsLeft(inInfo.PoistionIndex) ? 0.f : 180.f, 0});
    place.SetLocalScale(inInfo.Focusing ? FOCUS_SCALE : NO_FOCUS_SCALE);
    place.SetAnchoredPosition({0, CHARACTER_INIT_POSITION_VALUE});
    Tween::AnchoredMove(place, {Tween::KEEP, 0}, 0.3f).OnComplete(std::move(inCallback));

    const auto canvas = object.GetOrAddComponent<Canvas>();
    canvas->SetOverridesSorting(true);
    canvas->SetSortingLayer(sortingLayerName());
    CharacterAnimationInfo& portrait = _characterAnimationInfos[inInfo.CharacterName];
    portrait = {object, object.GetComponentBelow<Figure>(), inInfo.PoistionIndex, sortingOrder()};
    PlayCharacterAnimation(*portrait.Animation, inInfo.CharacterName, inInfo.AnimationName, true);
    // A new portrait doesn't fade: a lit one skips it by the second argument, and one that isn't
    // lit matches the default state already.
    portrait.Focus(inInfo.Focusing, inInfo.Focusing);
}

void PopupTalkBox::MoveCharacter(Callback<> inCallback, CharacterAnimationInfo& ioPortrait,
                                 const CharacterInfo& inInfo)
{
    PlayCharacterAnimation(*ioPortrait.Animation, inInfo.CharacterName, inInfo.AnimationName, true);
    const int slotBefore = std::exchange(ioPortrait.PositionIndex, inInfo.PoistionIndex);
    // From slot 2 to 7 the portrait sinks and a new copy rises, turned the other way; from 2 to 4
    // it slides. The callback holds a copy of `inInfo`, as it may run after this call.
    if (IsLeft(slotBefore) != IsLeft(inInfo.PoistionIndex))
        return RemoveCharacter({this, [=, this] { CreateCharacter(inCallback, inInfo); }},
                               inInfo.CharacterName);
    ioPortrait.Focus(inInfo.Focusing, false);
    RectTransform& place = ioPortrait.object->rectTransform();
    if (slotBefore != inInfo.PoistionIndex) {
        ioPortrait.object->SetParent(_characterPositions[inInfo.PoistionIndex]);
        Tween::AnchoredMove(place, {0, Tween::KEEP}, 0.5f);
    }
    Tween::Scale(place, inInfo.Focusing ? FOCUS_SCALE : NO_FOCUS_SCALE, 0.2f)
        .SetEase(EEase::OUT_BACK)
        .OnComplete(std::move(inCallback));
}

void PopupTalkBox::RemoveCharacter(Callback<> inCallback, const std::string& inCharacterName)
{
    const CharacterAnimationInfo* portrait = _characterAnimationInfos.Find(inCharacterName);
    if (!portrait)
        return inCallback();
    // The callback holds the object itself, because the entry is removed below while the portrait
    // still sinks.
    const auto gone = [object = portrait->object, inCallback] {
        object->Destroy();
        inCallback();
    };
    Tween::AnchoredMove(portrait->object->rectTransform(), {Tween::KEEP, CHARACTER_INIT_POSITION_VALUE}, 0.3f)
        .SetEase(EEase::IN_SINE)
        .OnComplete(this, gone);
    _characterAnimationInfos.Remove(inCharacterName);
}

// The speaker stands in front of the others, and an outer slot in front of an inner one.
void PopupTalkBox::CharacterAnimationInfo::Focus(bool inIsFocused, bool inDirect)
{
    // `FOCUSING_TIME` means that the fade is over, 0 that it starts now.
    _curTime = inIsFocused == _focusing || inDirect ? FOCUSING_TIME : 0;
    _focusing = inIsFocused;
    // Slot 1 lit gets 15 + 5 - 1 = 19, slot 6 dimmed 1 + 5 - 1 = 5. Lit ones lie between 16 and
    // 20, the others between 2 and 6.
    object->GetComponent<Canvas>()->SetSortingOrder(
        SortingOrder + (_focusing ? FOCUSING_CHARACTER_SORTING_ORDER : DEFAULT_CHARACTER_SORTING_ORDER) +
        SLOTS_PER_SIDE - PositionIndex % SLOTS_PER_SIDE);
    Tint(0);
}

void PopupTalkBox::CharacterAnimationInfo::Tint(float inDeltaTime)
{
    // After 0.25 seconds the fade is half done and the light is 0.75, whichever way it goes; a
    // dimmed portrait ends at 0.5.
    const float part = std::min((_curTime += inDeltaTime) / FOCUSING_TIME, 1.f);
    const float light = Lerp(0.5f, 1.f, _focusing ? part : 1 - part);
    Animation->SetColor({light, light, light});
}

// ---- Pictures

void PopupTalkBox::SetCharacterBG(Callback<> inCallback, const CharacterBGInfos& inInfos)
{
    const Gathering atRest(std::move(inCallback));
    for (const auto& [side, shown] : CharacterBGInfos(_characterBGAnimationInfo))
        if (!inInfos.Has(side))
            RemoveCharacterBG(atRest.Expect(), side);
    for (const auto& [side, info] : inInfos) {
        const CharacterBGInfo* shown = _characterBGAnimationInfo.Find(side);
        // The same picture on the same side is left alone. A side has a single image, so a new
        // sprite waits until the old one has faded; with none shown, the removal answers at once.
        if (!shown || shown->SpriteName != info.SpriteName)
            RemoveCharacterBG(
                {this, [this, done = atRest.Expect(), next = info] { ShowCharacterBG(done, next); }}, side);
    }
}

void PopupTalkBox::ShowCharacterBG(Callback<> inCallback, const CharacterBGInfo& inInfo)
{
    const auto sprite = Bundled<Sprite>(inInfo.SpriteName);
    if (!sprite || _isLeaving)
        return inCallback();
    // Stored under `Direction` but looked up by key in `SetCharacterBG`, so the two must agree.
    _characterBGAnimationInfo[inInfo.Direction] = inInfo;
    Image& image = *GetCharacterBG(inInfo.Direction);
    SceneObject& object = image.sceneObject();
    image.SetSprite(sprite);
    image.SetColor(CLEAR);
    // Placed at its side first, then hung under the centre: the slide to x 0 depends on
    // `SetParent` keeping the place on the screen. For `CENTER` both parents are the same, so it
    // only fades in.
    object.SetParent(GetCharacterBGPosition(inInfo.Direction));
    object.rectTransform().SetAnchoredPosition({});
    object.SetParent(GetCharacterBGPosition(EDirection::CENTER));
    Tween::AnchoredMove(object.rectTransform(), {0, Tween::KEEP}, 0.5f).SetEase(EEase::OUT_BACK);
    Tween::Tint(image, Color(), 0.5f).OnComplete(std::move(inCallback));
}

void PopupTalkBox::RemoveCharacterBG(Callback<> inCallback, EDirection inDirection)
{
    if (!_characterBGAnimationInfo.Remove(inDirection))
        return inCallback();
    Image& image = *GetCharacterBG(inDirection);
    // The way back to its own side. Unlike a portrait, the image isn't destroyed but stays, clear,
    // for the next picture.
    image.sceneObject().SetParent(GetCharacterBGPosition(inDirection));
    Tween::Tint(image, CLEAR, 0.3f);
    Tween::AnchoredMove(image.sceneObject().rectTransform(), {0, Tween::KEEP}, 0.3f)
        .SetEase(EEase::OUT_SINE)
        .OnComplete(std::move(inCallback));
}
