#pragma once
#include "base/Lists.h"
#include "engine/Component.h"
#include "story/script/ScriptEvent.h"

class WorldObject;

/// The scenes that are no missions: the greeting, the answers to taps, and what the characters do by
/// themselves. Several run side by side; a new one takes its actors away from all that hold them.
class WorldMapScriptEventManager : public Component {
public:
    // ---- What waits for the player's arrival. It outlives the town

    /// Only the first has a scene.
    enum class EEnteranceEvent { FIRST_ENTERANCE, STAGE_CLEAR, STAGE_FAILED };
    static void AddEnteranceEvent(EEnteranceEvent inEvent) { Lists::AddOnce(_enteranceEventList, inEvent); }
    static void RemoveEnteranceEvent(EEnteranceEvent inEvent) { std::erase(_enteranceEventList, inEvent); }
    static bool HasEnteranceEvent(EEnteranceEvent inEvent)
    {
        return Lists::Has(_enteranceEventList, inEvent);
    }
    static void ClearAllEnteranceEvents() { _enteranceEventList.clear(); }
    static std::vector<EEnteranceEvent>& GetEnteranceEvents() { return _enteranceEventList; }
    Routine StartEnteranceEvent();

    // ---- Scenes

    /// Calls back once: false when the scene is stopped, or refused. It is refused when an actor is missing,
    /// fixed or hidden, and without inOverwrite also when it runs already.
    bool PlayScriptEvent(Callback<bool> inCallback, const std::string& inScriptName, bool inOverwrite);
    void PlayCharacterClickEvent(const std::string& inCharacterId);
    /// nullptr for a script without events.
    static std::shared_ptr<ScriptEvent> LoadEventFromPackage(const std::string& inScriptName);
    bool HasCharacterPlayingEventScirpt(const std::string& inCharacterId) const;
    void StopCharacterPlayingEventScirpt(const std::string& inCharacterId);
    /// They also stop walking.
    void StopCharacterPlayingEventScripts(const std::vector<std::string>& inCharacterIds);
    void StopAllScriptEvents();
    /// Forgets all, without a callback.
    void Clear();

    // ---- The town's own life

    void StartIdleEvent();
    void StopIdleEvent();
    static bool IsUsableCharacter(const std::string& inCharacterId);
    static bool IsUsableCharacterType(const std::vector<std::string>& inCharacterIds);
    /// For how long the player has had the town before him, with no popup over it.
    float CalmSeconds() const { return _calmSeconds; }
    void Updater(float inDeltaTime);
    /// The player's characters take turns between a pause and a scene near the middle of the view. Each of
    /// the others plays his own while he is seen. True when one has begun.
    void UpdatePCIdleEvent();
    bool UpdatePCAnimation();
    bool UpdateNPCAnimation();
    static float interactionPointWeight();
    static float actionPointWeight();

protected:
    void OnStart() override;

private:
    struct ScriptEventByCharacter {
        std::shared_ptr<::ScriptEvent> ScriptEvent;
        std::vector<std::string> CharacterIdSet;
    };
    enum class EPCEventType { IDLE, INTERACTION };

    static inline std::vector<EEnteranceEvent> _enteranceEventList;

    /// In the order in which they began.
    std::vector<ScriptEventByCharacter> _scenes;
    /// Those that played as this update began: scenes start and end during it.
    std::vector<std::shared_ptr<::ScriptEvent>> _updatedScenes;

    /// Those without events, which are not read again until the town's own life starts anew: it asks for them
    /// in each frame, and each time their faults would be told.
    std::vector<std::string> _unplayableScripts;

    bool _isUsable = false;
    float _calmSeconds = 0;
    std::vector<std::string> _pcNameList, _npcNameList;
    std::vector<Ref<WorldObject>> _interactableObjectList;
    /// The player's characters act only when none of them is missing.
    bool _pcInteractable = false;
    EPCEventType _pcEventType = EPCEventType::IDLE;
    ScriptEvent _pcIdleScriptEvent;
    std::string _prevPCScriptName;
    float _idleMotionCamreaRangeRatio = 0.5f;
};
