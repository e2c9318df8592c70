#pragma once
#include "base/OrderedMap.h"
#include "worldmap/bubbles/CharacterBubbleUI.h"

class CharacterInteractionbubbleUI;
class WorldObjectBubbleUI;

/// Shows the bubbles over friends and structures, and knows them by the id of their friend or mission.
///
/// A bubble's callback runs once, when it has closed, or at once when it can't be shown. To close one runs
/// its callback; to remove one doesn't.
class BubbleController : public Tracked {
public:
    enum class ECharacterBubbleType { Speech, Thought, Emotion };
    /// A unique one is refused, without its callback, while any friend has a bubble.
    enum class ECharacterBubbleCountType { All, Unique };

    /// Closes the one he has. The text is what the player reads, or the number of an emotion.
    Ref<CharacterBubbleUI> ShowCharacterBubble(Callback<> inCallback, const std::string& inCharacterName,
                                               ECharacterBubbleType inBubbleType,
                                               ECharacterBubbleCountType inBubbleCountType,
                                               const std::string& inText, float inDuration);
    void CloseCharacterBubble(const std::string& inId);
    void RemoveCharacterBubble(const std::string& inId);
    void RemoveAllCharacterBubbles();

    /// Closes all others of its kind.
    Ref<CharacterInteractionbubbleUI> ShowCharacterInteractionBubble(Callback<> inCallback,
                                                                     const std::string& inCharacterId,
                                                                     const std::string& inWorldObjectId);
    void CloseCharacterInteractionBubble(const std::string& inId, bool inForce);
    void CloseAllCharactersInteractionBubble();
    void RemoveCharacterInteractionBubble(const std::string& inId);

    /// When the mission has one already, that is given, and the callback is dropped.
    Ref<WorldObjectBubbleUI> ShowWorldObjectBubble(Callback<> inCallback, const std::string& inMissionId);
    void CloseObjectBubble(const std::string& inId);
    void RemoveObjectBubble(const std::string& inId);
    /// Hides those of all missions, or shows them again.
    void SetObjectBubbleEnable(bool inIsEnabled);

    /// Forgets them all; they go with the HUD.
    void Clear();

private:
    using Bubbles = OrderedMap<std::string, Ref<BaseBubbleUI>>;
    template <class T, class... Contents>
    Ref<T> Show(Bubbles& ioBubbles, const std::string& inId, std::string_view inTemplate,
                Callback<> inCallback, const Contents&... inContents);

    Bubbles _objectBubbleDic, _characterbubbleDic, _characterInteractionBubbleDic;
};
