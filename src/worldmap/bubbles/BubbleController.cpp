#include "worldmap/bubbles/BubbleController.h"
#include "base/Log.h"
#include "engine/Template.h"
#include "server/data/statics/Statics.h"
#include "worldmap/bubbles/WorldObjectBubbleUI.h"
#include "worldmap/characters/CharacterManager.h"
#include "worldmap/town/WorldMapManager.h"

namespace {
Ref<BaseBubbleUI> Find(const auto& inBubbles, const std::string& inId)
{
    const auto* found = inBubbles.Find(inId);
    return found ? *found : nullptr;
}

void Remove(auto& ioBubbles, const std::string& inId)
{
    if (const auto bubble = Find(ioBubbles, inId))
        bubble->sceneObject().Destroy();
    ioBubbles.Remove(inId);
}
} // namespace

template <class T, class... Contents>
Ref<T> BubbleController::Show(Bubbles& ioBubbles, const std::string& inId, std::string_view inTemplate,
                              Callback<> inCallback, const Contents&... inContents)
{
    const auto object = Template::Instantiate(Text::Format("Prefabs/WorldMap/BalloonUI/{0}", inTemplate),
                                              WorldMapManager::Instance->BubbleUITransform());
    const Ref<T> bubble = object ? object->GetComponent<T>() : nullptr;
    if (!bubble) {
        inCallback();
        return nullptr;
    }
    const auto finish = [&ioBubbles, inId, inCallback] {
        Remove(ioBubbles, inId);
        inCallback();
    };
    ioBubbles[inId] = bubble;
    bubble->Show({this, finish}, inContents...);
    return bubble;
}

void BubbleController::Clear()
{
    for (Bubbles* bubbles : {&_objectBubbleDic, &_characterbubbleDic, &_characterInteractionBubbleDic})
        bubbles->clear();
}

// ---- Over friends

Ref<CharacterBubbleUI> BubbleController::ShowCharacterBubble(Callback<> inCallback,
                                                             const std::string& inCharacterName,
                                                             ECharacterBubbleType inBubbleType,
                                                             ECharacterBubbleCountType inBubbleCountType,
                                                             const std::string& inText, float inDuration)
{
    if (inBubbleCountType == ECharacterBubbleCountType::Unique && !_characterbubbleDic.empty())
        return nullptr;
    // Closing a bubble runs its callback, which may give him another one: that is closed, too.
    while (const auto old = Find(_characterbubbleDic, inCharacterName))
        old->ForceClose();
    constexpr const char* TEMPLATES[] = {"SpeechBubbleUI", "SpeechBubbleUI", "EmotionBubbleUI"};
    const auto character = WorldMapManager::Instance->CharacterManager()->GetCharacter(inCharacterName);
    if (!character || size_t(inBubbleType) >= std::size(TEMPLATES)) {
        inCallback();
        return nullptr;
    }
    return Show<CharacterBubbleUI>(_characterbubbleDic, inCharacterName, TEMPLATES[size_t(inBubbleType)],
                                   inCallback, character, inText, inDuration);
}

void BubbleController::CloseCharacterBubble(const std::string& inId)
{
    if (const auto bubble = Find(_characterbubbleDic, inId))
        bubble->ForceClose();
}

void BubbleController::RemoveCharacterBubble(const std::string& inId)
{
    Remove(_characterbubbleDic, inId);
}

void BubbleController::RemoveAllCharacterBubbles()
{
    for (const auto& [id, bubble] : Bubbles(_characterbubbleDic))
        RemoveCharacterBubble(id);
}

// ---- Friends over structures

Ref<CharacterInteractionbubbleUI>
BubbleController::ShowCharacterInteractionBubble(Callback<> inCallback, const std::string& inCharacterId,
                                                 const std::string& inWorldObjectId)
{
    CloseAllCharactersInteractionBubble();
    return Show<CharacterInteractionbubbleUI>(_characterInteractionBubbleDic, inCharacterId,
                                              "CharacterInteractionBubbleUI", inCallback, inCharacterId,
                                              inWorldObjectId);
}

void BubbleController::CloseCharacterInteractionBubble(const std::string& inId, bool inForce)
{
    if (const auto bubble = Find(_characterInteractionBubbleDic, inId))
        inForce ? bubble->ForceClose() : bubble->Close();
}

void BubbleController::CloseAllCharactersInteractionBubble()
{
    for (const auto& [id, bubble] : Bubbles(_characterInteractionBubbleDic))
        CloseCharacterInteractionBubble(id, true);
}

void BubbleController::RemoveCharacterInteractionBubble(const std::string& inId)
{
    Remove(_characterInteractionBubbleDic, inId);
}

// ---- Missions over structures

Ref<WorldObjectBubbleUI> BubbleController::ShowWorldObjectBubble(Callback<> inCallback,
                                                                 const std::string& inMissionId)
{
    if (const auto shown = Find(_objectBubbleDic, inMissionId))
        return shown.As<WorldObjectBubbleUI>();
    const auto* mission = Statics::Instance().mission.Find(inMissionId);
    if (!mission) {
        Log::Error(Text::Format("[{0}] 미션이 스테틱에 존재하지 않습니다.", inMissionId));
        inCallback();
        return nullptr;
    }
    return Show<WorldObjectBubbleUI>(_objectBubbleDic, inMissionId, "WorldObjectBubbleUI", inCallback,
                                     *mission);
}

void BubbleController::CloseObjectBubble(const std::string& inId)
{
    if (const auto bubble = Find(_objectBubbleDic, inId))
        bubble->ForceClose();
}

void BubbleController::RemoveObjectBubble(const std::string& inId)
{
    Remove(_objectBubbleDic, inId);
}

void BubbleController::SetObjectBubbleEnable(bool inIsEnabled)
{
    for (const auto& [id, bubble] : _objectBubbleDic)
        bubble->sceneObject().SetActive(inIsEnabled);
}
