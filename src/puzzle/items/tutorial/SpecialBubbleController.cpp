/*
 * Puts the bubbles of the tutorial on a corner of the effect layer's canvas and passes taps on
 * them to `IngameTutoManager`. The controller chooses a prefab by the type in the data, copies it
 * and lets the component on the copy fill itself. A bubble with pictures builds them at once but
 * hides them, and fades them in after the delay in the data. The controller holds on to what it
 * made last, so that `Hide` can destroy it.
 */
#include "puzzle/items/tutorial/SpecialBubbleController.h"
#include "engine/Template.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/tutorial/IngameTutoManager.h"
#include "puzzle/items/tutorial/IngameTutoSceneData.h"
#include "puzzle/presentation/animation/InGameResourceManager.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/rules/MissionManager.h"
#include "puzzle/session/InGameFlowManager.h"
#include "puzzle/session/StageRun.h"

COMPONENT(InGameTutoSpecialBubbleType0);
COMPONENT(InGameTutoSpecialBubbleType6);

// A type without a branch here makes nothing and leaves the remembered bubble as it was.
// `_bubbleType0` changes only in the second branch, so `HasOpeningBubble` goes on asking the last
// bubble with pictures after a small one has been shown.
void SpecialBubbleController::Show(const InGameTutoSpecialBubbleData& inData)
{
    const Ref<SceneObject> corner = LayerManager::It().EffectLayer->CanvasEffectLayerLB;
    if (inData.Type == InGameTutoSpecialBubbleType::CLEANER_TUTO_CHECK_AGAIN) {
        _bubble = Template::Instantiate(BUBBLE_CLEANER_TUTO_CHECK_AGAIN, corner);
        _bubble->transform().SetLocalPosition({100, 180});
        _bubble->GetComponent<InGameTutoSpecialBubbleType6>()->Show(inData);
    } else if (inData.Type == InGameTutoSpecialBubbleType::TEXT_AND_IMAGE_VERTICAL) {
        _bubble = Template::Instantiate(BUBBLE_TEXT_AND_IMAGE_VERTICAL, corner);
        _bubbleType0 = _bubble->GetComponent<InGameTutoSpecialBubbleType0>();
        _bubbleType0->Show(inData);
    }
}

void SpecialBubbleController::Hide()
{
    if (_bubble)
        _bubble->Destroy();
}

// ---- With pictures

void InGameTutoSpecialBubbleType0::Fields(FieldList& f)
{
    InGameTutoBubble::Fields(f);
    f("pictures", _imageContainer);
}

void InGameTutoSpecialBubbleType0::Show(const InGameTutoSpecialBubbleData& inData)
{
    // The pictures are made before `ShowImageByTween` switches their container off, all within
    // this call, so they can't be seen ahead of their delay.
    SetData(inData);
    SetImage(inData);
    ShowByTween(inData);
    ShowImageByTween(inData.DelayOpen);
}

void InGameTutoSpecialBubbleType0::SetImage(const InGameTutoSpecialBubbleData& inData)
{
    // The row's height follows from the bubble's: with blocks 80 high and a bubble 300 high it
    // lies at 80 - 150 = -70.
    _imageContainer->transform().SetLocalPosition({0, GameConfig::BLOCK_HEIGHT - inData.Size.y / 2});
    const int count = int(inData.ImageIds.size());
    for (int i = 0; i < count; ++i) {
        // Pictures are added to what the container already holds. Nothing removes earlier ones,
        // which works because the controller makes a fresh bubble for each `Show`.
        Image& picture = SceneObject::CreateRect("picture", _imageContainer).AddComponent<Image>();
        picture.transform().SetLocalPosition(GetImagePos(i, count));
        picture.SetSprite(GetSprite(inData.ImageIds[i]));
        // The native size is that of the sprite, so the sprite has to be set first.
        picture.SetNativeSize();
    }
}

Asset<Sprite> InGameTutoSpecialBubbleType0::GetSprite(int inId)
{
    // By `EMissionDataType`.
    constexpr const char* NAMES[] = {"blocks_{0}", "boardTiles_{0}", "hiddenObjects_{0}"};
    // The mission type is used as an index without a check, so it has to be 0, 1 or 2. An id of
    // 305 with type 1 gives "boardTiles_305".
    return InGameResourceManager::It().GetSprite(
        Text::Format(NAMES[int(EMissionDataTypeUtil::GetMissionType(inId))], inId));
}

Vec2 InGameTutoSpecialBubbleType0::GetImagePos(int inNumber, int inCount)
{
    // The row is centred on 0. Two pictures lie at -1 and 1 block widths: (0 - 0.5) * 2 and (1 -
    // 0.5) * 2. Three lie at -1.5, 0 and 1.5.
    const float cellsApart = inCount == 2 ? 2 : inCount == 3 ? 1.5f : 0;
    return {(float(inNumber) - float(inCount - 1) / 2) * cellsApart * GameConfig::BLOCK_WIDTH, 0};
}

void InGameTutoSpecialBubbleType0::ShowImageByTween(float inDelay)
{
    _imageContainer->SetActive(false);
    StageRun::Later(inDelay, {this, &InGameTutoSpecialBubbleType0::FadeImages});
}

void InGameTutoSpecialBubbleType0::FadeImages()
{
    _imageContainer->SetActive(true);
    for (const auto& picture : _imageContainer->GetComponentsBelow<Image>())
        FadeImage(*picture, FADE_TIME, true);
}

void InGameTutoSpecialBubbleType0::OnClicked()
{
    // The manager decides whether a tap counts at this moment; otherwise it is dropped, not kept
    // for later.
    if (IngameTutoManager::It().CanTouchable())
        IngameTutoManager::It().SetStatus(EIngameTutoStatus::TOUCH_SCREEN);
}

// ---- Beside the gauge

void InGameTutoSpecialBubbleType6::Fields(FieldList& f)
{
    f("text", _text);
}

void InGameTutoSpecialBubbleType6::Show(const InGameTutoSpecialBubbleData& inData)
{
    _text->SetText(ProjectExtensions::Locale(inData.TextId));
    sceneObject().SetActive(true);
}

// The friends who cheer a won stage stand in its corner.
void InGameTutoSpecialBubbleType6::OnUpdate()
{
    // It is only hidden here. The controller still refers to it, and `Hide` is what destroys it.
    if (InGameFlowManager::It().IsLastbloop())
        sceneObject().SetActive(false);
}

void InGameTutoSpecialBubbleType6::OnClicked()
{
    IngameTutoManager::It().ShowCleanerImageTutorial();
}
