#include "puzzle/items/tutorial/InGameTutoCharacter.h"
#include "base/Log.h"
#include "engine/Template.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/items/tutorial/InGameTutoBubble.h"
#include "puzzle/items/tutorial/IngameTutoSceneData.h"
#include "puzzle/presentation/effects/EffectLayer.h"

COMPONENT(InGameTutoCharacter);

using namespace EInGameTutoCharacterType;

void InGameTutoCharacter::Fields(FieldList& f)
{
    f("figure", _skeleton);
}

void InGameTutoCharacter::Show(std::string_view inLabel)
{
    transform().SetLocalScale(1);
    sceneObject().SetActive(true);
    _skeleton->SetAnimation(inLabel, true);
}

// ---- Coming and going

void InGameTutoCharacterController::Show(int inType, std::string_view inLabel)
{
    if (!GetTemplatePath(inType))
        return Log::Warning(Text::Format("A lesson names the character {0}, who gives none", inType));
    Ref<InGameTutoCharacter>& character = _characters[inType];
    if (!character)
        character = CreateCharacter(inType);
    _currentCharacter = character;
    character->Show(inLabel);
    SlideTo(GetCharacterPos(inType), {});
}

void InGameTutoCharacterController::Rest()
{
    if (_currentCharacter)
        _currentCharacter->Show("idle1");
}

void InGameTutoCharacterController::Hide(Callback<> onHidden)
{
    if (_currentCharacter)
        SlideTo(GetCharacterHidingPos(_currentCharacter->Type), std::move(onHidden));
}

// A friend who is sent off and called back in the same moment stays where he is.
void InGameTutoCharacterController::SlideTo(Vec2 inPlace, Callback<> onArrived)
{
    RectTransform& place = _currentCharacter->sceneObject().rectTransform();
    _hasMovingCharacter = true;
    Tween::KillAll(place);
    Tween::AnchoredMove(place, inPlace, CHARACTER_MOVE_TIME).OnComplete(this, [=, this] {
        _hasMovingCharacter = false;
        onArrived();
    });
}

void InGameTutoCharacterController::Clear()
{
    for (const auto& [type, character] : std::exchange(_characters, {}))
        if (character)
            character->sceneObject().Destroy();
    _currentCharacter = nullptr;
    _hasMovingCharacter = false;
}

Ref<InGameTutoCharacter> InGameTutoCharacterController::CreateCharacter(int inType)
{
    const EffectLayer& effects = *LayerManager::It().EffectLayer;
    const auto character =
        Template::Instantiate(GetTemplatePath(inType),
                              inType == BRUMBLE ? effects.CanvasEffectLayerLB : effects.CanvasEffectLayerRB)
            ->GetComponent<InGameTutoCharacter>();
    character->Type = inType;
    character->sceneObject().rectTransform().SetAnchoredPosition(GetCharacterHidingPos(inType));
    return character;
}

const char* InGameTutoCharacterController::GetTemplatePath(int inType)
{
    return inType == BRUMBLE ? BRUM_PATH : inType == TUNDO ? TUNDO_PATH : nullptr;
}

Vec2 InGameTutoCharacterController::GetCharacterPos(int inType)
{
    const float fromSide = 200 + InGameTutoBubble::GetDeltaX(EInGameTutoBubblePosType::LEFT_BOTTOM);
    return {inType == TUNDO ? -fromSide : fromSide, 0};
}

Vec2 InGameTutoCharacterController::GetCharacterHidingPos(int inType)
{
    return {inType == TUNDO ? 100.f : -100.f, 0};
}
