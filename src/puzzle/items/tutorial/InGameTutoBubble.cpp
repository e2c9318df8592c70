#include "puzzle/items/tutorial/InGameTutoBubble.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "foundation/helpers/MRVCommon.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "foundation/settings/GameConfig.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/tutorial/IngameTutoSceneData.h"
#include "puzzle/presentation/effects/EffectLayer.h"
#include "puzzle/session/StageRun.h"
#include "puzzle/session/StageSound.h"

COMPONENT(InGameTutoBubble);

using namespace EInGameTutoBubblePosType;

void InGameTutoBubble::Fields(FieldList& f)
{
    f("body", _bubble)("tail", _bubbleTail)("text", _text)("next", _nextAnimator)("next/icon", _nextImage);
}

void InGameTutoBubble::Show(const InGameTutoNormalBubbleData& inData)
{
    SetData(inData);
    ShowByTween(inData);
}

void InGameTutoBubble::Hide()
{
    sceneObject().SetActive(false);
    _nextAnimator->Rebind();
    _nextAnimator->Stop();
    _nextAnimator->sceneObject().SetActive(false);
}

void InGameTutoBubble::SetData(const InGameTutoNormalBubbleData& inData)
{
    const Vec2 size = inData.Size;
    SetContainer(inData.PosType);
    RectTransform& place = sceneObject().rectTransform();
    place.SetAnchoredPosition(inData.Pos + Vec2{GetDeltaX(inData.PosType), 0});
    place.SetLocalScale(1);
    place.SetSize(size);

    _text->SetText(ProjectExtensions::Locale(inData.TextId));
    _text->sceneObject().rectTransform().SetSize(inData.TextSize != Vec2() ? inData.TextSize
                                                                           : size - Vec2{20, 20});
    _bubbleTail->sceneObject().SetActive(inData.ShowTail);
    _bubbleTail->transform().SetLocalPosition({0, -size.y / 2 - 8});
    _bubbleTail->transform().SetLocalScale({inData.FlipTail ? -1.f : 1.f, 1, 1});
    _nextAnimator->transform().SetLocalPosition({size.x / 2 - 30, 30 - size.y / 2});
    _nextAnimator->sceneObject().SetActive(inData.ShowNextIcon);
    if (!inData.SoundId.empty())
        StageSound::Play(inData.SoundId);
}

void InGameTutoBubble::SetContainer(int inPosType)
{
    const EffectLayer& effects = *LayerManager::It().EffectLayer;
    sceneObject().SetParent(inPosType == LEFT_BOTTOM    ? effects.CanvasEffectLayerLB
                            : inPosType == RIGHT_BOTTOM ? effects.CanvasEffectLayerRB
                                                        : effects.CanvasEffectLayer,
                            EKeep::LOCAL);
}

float InGameTutoBubble::GetDeltaX(int inPosType)
{
    const float inset = MRVCommon::IsIPhoneX() ? GameConfig::IPHONE_X_RESOLUTION_X_DELTA : 0;
    return inPosType == LEFT_BOTTOM ? inset : inPosType == RIGHT_BOTTOM ? -inset : 0;
}

// ---- Fading

void InGameTutoBubble::ShowByTween(const InGameTutoNormalBubbleData& inData)
{
    _isOpening = true;
    if (inData.DelayOpen > 0)
        sceneObject().SetActive(false);
    StageRun::Later(inData.DelayOpen, {this, [this] { ShowBubbleByTween(FADE_TIME); }});
}

void InGameTutoBubble::ShowBubbleByTween(float inTime)
{
    Fade(inTime, true);
    StageRun::Later(inTime + 0.2f, {this, [this] {
                                        _isOpening = false;
                                        _nextAnimator->Play("idle_1");
                                    }});
}

void InGameTutoBubble::Fade(float inTime, bool isFadeIn)
{
    sceneObject().SetActive(true);
    for (Graphic* part : std::initializer_list<Graphic*>{&*_bubble, &*_bubbleTail, &*_nextImage, &*_text})
        FadeImage(*part, inTime, isFadeIn);
}

void InGameTutoBubble::FadeImage(Graphic& ioImage, float inTime, bool isFadeIn)
{
    ioImage.SetAlpha(isFadeIn ? 0 : 1);
    Tween::Fade(ioImage, isFadeIn ? 1 : 0, inTime);
}
