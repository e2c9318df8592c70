#include "puzzle/items/cleaner/CleanerAnimator.h"
#include "base/Random.h"
#include "engine/Template.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cells/Coordinate.h"
#include "puzzle/cells/EBlockType.h"
#include "puzzle/cells/TypeMap.h"
#include "puzzle/items/cleaner/CleanerKind.h"
#include "puzzle/presentation/animation/AnimationObject.h"
#include "puzzle/presentation/animation/EBlockAnimationTypeUtil.h"
#include "puzzle/presentation/effects/BlockEffector.h"
#include "puzzle/session/StageSound.h"

COMPONENT(CleanerAnimator);

using namespace EBlockAnimationType;

static constexpr const char* FIGURE =
    "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_ScavenserGaugeBody_0";

static std::string LabelOf(int inKind, int inAniType)
{
    return Text::Format("{0}_{1}_{2}", CleanerAnimator::ANI_PREFIX, inKind,
                        EBlockAnimationTypeUtil::GetLabel(inAniType));
}

std::string CleanerAnimator::GetAnimationLabel(int inAniType)
{
    return LabelOf(inAniType == CHANGE ? 1 : CleanerKind::Current().number, inAniType);
}

void CleanerAnimator::Fields(FieldList& f)
{
    f("figure", _activeObject);
}

// A red one too begins as the common one.
void CleanerAnimator::Init()
{
    Preload();
    _activeObject->Play(LabelOf(0, IDLE));
    _isCreating = false;
}

void CleanerAnimator::Clear()
{
    for (const auto& figure : sceneObject().GetComponentsBelow<AnimationObject>()) {
        Tween::KillAll(figure->transform());
        figure->Stop();
    }
}

void CleanerAnimator::Play(int inAniType, Callback<> onComplete)
{
    ResetAnimationObject(*_activeObject);
    _activeObject->Play(GetAnimationLabel(inAniType), std::move(onComplete));
}

// ---- In the gauge

void CleanerAnimator::PlayChangeAnimation(Callback<> onChanged)
{
    if (!_activeObject)
        return onChanged();
    StageSound::Play("FuriousVacuum_Initial");
    Play(CHANGE, std::move(onChanged));
}

void CleanerAnimator::PlayOpenAnimation()
{
    if (_activeObject)
        Play(OPEN, {this, [this] { Play(IDLE); }});
}

void CleanerAnimator::PlayLoopAnimation()
{
    if (_activeObject && !_isCreating)
        Play(LOOP);
}

// ---- Onto the board

void CleanerAnimator::Create(int inIndex, bool isFullAgain, Callback<> onLanded)
{
    _isCreating = true;
    Play(CLOSE, {this, [=, this] {
                     FlyCleaner(_activeObject, inIndex, onLanded);
                     _isCreating = false;
                     ShowNextCleaner(isFullAgain);
                 }});
}

void CleanerAnimator::ShowNextCleaner(bool isFullAgain)
{
    _activeObject = PopAnimationObject();
    _activeObject->sceneObject().SetSiblingIndex(0);
    Play(CREATE, {this, [=, this] {
                      if (isFullAgain)
                          Play(OPEN, {this, [this] { Play(LOOP); }});
                      else
                          Play(IDLE);
                  }});
}

void CleanerAnimator::FlyCleaner(Ref<AnimationObject> inFigure, int inIndex, Callback<> onLanded)
{
    constexpr float FLIGHT_TIME = 0.8f;
    StageSound::Play(CleanerKind::Current().placeSound);
    Transform& place = inFigure->transform();
    Tween::Spin(place, 360, FLIGHT_TIME).Relative();
    Tween::Sequence({Tween::Scale(place, 1.8f, FLIGHT_TIME / 2), Tween::Scale(place, 1, FLIGHT_TIME / 2)});
    inFigure->Play(GetAnimationLabel(MOVE));

    // Lower rows get higher leaps.
    const int height = Random::Int(50, 100) + 5 * int(float(inIndex / COLUMN_COUNT) - COLUMN_COUNT / 2.f);
    Tween::Move(place, Coordinate::ToBlockPosition(inIndex), FLIGHT_TIME)
        .Jump(float(height))
        .OnComplete(this, [=, this] {
            PushAnimationObject(inFigure);
            BlockLayer& blocks = *LayerManager::It().BlockLayer;
            blocks.Effector().DisplayTensionAround(inIndex);
            blocks.ChangeBlock(inIndex, EBlockType::SPECIAL_CLEANER);
            onLanded();
        });
}

// ---- Copies of the figure

void CleanerAnimator::Preload()
{
    for (int i = 0; i < PRELOAD_COUNT; ++i)
        PushAnimationObject(CreateAnimationObject());
}

Ref<AnimationObject> CleanerAnimator::CreateAnimationObject()
{
    SceneObject& copy = *Template::Instantiate(FIGURE, sceneObject());
    copy.SetActive(false);
    return copy.GetComponent<AnimationObject>();
}

Ref<AnimationObject> CleanerAnimator::PopAnimationObject()
{
    if (_pool.empty())
        return CreateAnimationObject();
    const Ref<AnimationObject> figure = _pool.back();
    _pool.pop_back();
    return figure;
}

void CleanerAnimator::PushAnimationObject(Ref<AnimationObject> inFigure)
{
    Tween::KillAll(inFigure->transform());
    inFigure->sceneObject().SetActive(false);
    inFigure->Clear();
    inFigure->transform().SetLocalPosition({});
    _pool.push_back(inFigure);
}

void CleanerAnimator::ResetAnimationObject(AnimationObject& ioFigure)
{
    ioFigure.Clear();
    ioFigure.transform().SetLocalScale(1);
}
