/*
 * Shows a line with one figure on the chosen side and the name bar of that side. `PlayScript`
 * resets the base's line state, fills in name and alignment, asks for the first page and then sets
 * up the figure. `CalcContentsText` clears the page and leaves the typing to `DelayedCall`, for
 * the first page and for each later one. A missing figure is logged and the text still runs.
 */
#include "story/talk/PopupEventDialogue.h"
#include "app/bundles/WorldMapAssetBundleManager.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "foundation/GameServices.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/lifetimes/DelayedCall.h"
#include "server/data/rows/World.h"
#include "ui/PopupAttribute.h"

POPUP(PopupEventDialogue, .local_path = "Prefabs/UI/Popup/WorldMap/PopupEventDialogue");

using DialogueData::ECharacterSide;

void PopupEventDialogue::Fields(FieldList& f)
{
    DialoguePopup::Fields(f);
    f("_titleBarArr", _titleBarArr)("_leftCharacter", _leftCharacter)("_rightCharacter", _rightCharacter);
    f("_nextFoot", _nextFoot);
}

void PopupEventDialogue::PlayScript(ETextAlign, std::string_view inContents, ETextAlign inContentsAlign,
                                    std::string_view inCharacterId, std::string_view inStatus,
                                    ECharacterSide inCharacterSide, std::string_view inSoundName,
                                    float inDelayTime, float inScriptSpeed)
{
    // `HideBody` may have switched it off for the line before.
    _bg->SetActive(true);
    BeginLine(inContents, inSoundName, inDelayTime, inScriptSpeed);
    // The side is the index: the list needs the left bar first, then the right.
    const auto bar = _titleBarArr[size_t(inCharacterSide)];
    for (const auto& each : _titleBarArr)
        each->SetActive(each == bar);
    bar->GetComponentBelow<Label>()->SetText(GetCharacterName(inCharacterId));
    TextStyle style = _txtContents->Style();
    style.align = inContentsAlign;
    _txtContents->SetStyle(style);
    CalcContentsText();
    SetCharacter(inCharacterId, inStatus, inCharacterSide);
}

void PopupEventDialogue::SetCharacter(std::string_view inCharacterId, std::string_view inAnimationName,
                                      ECharacterSide inSide)
{
    // Both go first, so a speaker without a figure doesn't leave the last one standing.
    _leftCharacter->sceneObject().SetActive(false);
    _rightCharacter->sceneObject().SetActive(false);
    const auto* row = RowOf(inCharacterId);
    const auto data = row ? WorldMapAssetBundleManager::Instance()->GetObject<FigureData>(
                                Services.AssetbundleUrl(BUNDLE), row->dialog_skeleton_data_name)
                          : Asset<FigureData>();
    if (!data)
        return Log::Error(Text::Format("There is no figure of {0}", inCharacterId));
    Figure& figure = inSide == ECharacterSide::Left ? *_leftCharacter : *_rightCharacter;
    figure.sceneObject().SetActive(true);
    // The data must be in place before `PlayCharacterAnimation` asks the figure for an animation
    // by name.
    figure.SetData(data);
    figure.SetSkin("default");
    figure.Reset();
    PlayCharacterAnimation(figure, inCharacterId, inAnimationName, true);
}

std::string PopupEventDialogue::GetCharacterName(std::string_view inCharacterId)
{
    return RowOf(inCharacterId) ? ProjectExtensions::Locale(RowOf(inCharacterId)->name) : "";
}

void PopupEventDialogue::CalcContentsText()
{
    ClearPage();
    uiGroup->SetTakesHits(false);
    const auto type = [this] {
        uiGroup->SetTakesHits(true);
        // The popup may have begun to close since the call was queued. Hits are let through again
        // in either case.
        if (!_isLeaving)
            TypePage();
    };
    DelayedCall::Instance().CallOneFrame({this, type});
}

void PopupEventDialogue::NextEnable(bool inIsShown)
{
    // `ClearPage` and `CompletePage` come through here, so both signs change together.
    _next->SetActive(inIsShown);
    _nextFoot->SetActive(inIsShown);
}
