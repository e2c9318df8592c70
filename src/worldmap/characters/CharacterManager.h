#pragma once
#include "base/OrderedMap.h"
#include "worldmap/characters/CharacterObject.h"

/// Makes the friends from their templates, puts them on their cells, and knows them by their ids.
class CharacterManager : public Tracked {
public:
    /// Makes those who are there by the player's records.
    Routine Init(Ref<SceneObject> inCharacterContainer);
    void Clear();

    /// He fades in on that cell; one who exists is moved there. Calls back before it returns, with none when
    /// he can't be made. A fixed one stands as his record says, unless a script asks.
    void CreateCharacter(Callback<Ref<CharacterObject>> inCallback, const std::string& inCharacterId,
                         Vec2 inIndex, bool isSave, bool isScript);
    void RemoveCharacter(const std::string& inCharacterId);

    /// None when he hasn't been made.
    Ref<CharacterObject> GetCharacter(std::string_view inCharacterId) const;
    /// None when there is none.
    Ref<CharacterObject> GetRandomPC() const;
    const OrderedMap<std::string, Ref<CharacterObject>>& CharacterObjectList() const
    {
        return _characterObjectList;
    }

    /// All fade in or out.
    void SetVisible(bool inIsVisible);
    /// Tells the user model who is there, and where.
    void SaveCharacterList() const;

private:
    Ref<CharacterObject> Instantiate(const std::string& inCharacterId);

    Ref<SceneObject> _characterContainer;
    OrderedMap<std::string, Ref<CharacterObject>> _characterObjectList;
};
