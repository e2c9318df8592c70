#pragma once
#include "foundation/lifetimes/MRVBehaviour.h"
#include <map>

class Figure;

/// A friend who gives a lesson from a lower corner of the screen.
class InGameTutoCharacter : public MRVBehaviour {
public:
    /// Of `EInGameTutoCharacterType`.
    int Type = 0;

    /// He repeats that motion.
    void Show(std::string_view inLabel);
    void Hide() { sceneObject().SetActive(false); }

    void Fields(FieldList& f) override;

private:
    Ref<Figure> _skeleton;
};

/// Slides them in and out: Brumble at the left, Tundo at the right.
class InGameTutoCharacterController : public Tracked {
public:
    static constexpr float CHARACTER_MOVE_TIME = 0.5f;
    static constexpr const char *BRUM_PATH = "Prefabs/Ingame/UI/Tutorial/Character/InGameTutoCharacterBrum",
                                *TUNDO_PATH = "Prefabs/Ingame/UI/Tutorial/Character/InGameTutoCharacterTundo";

    void Show(int inType, std::string_view inLabel);
    /// The one who came last has nothing to say until the board has settled.
    void Rest();
    /// The same one leaves. Without one there is no call back.
    void Hide(Callback<> onHidden);
    bool HasMovingCharacter() const { return _hasMovingCharacter; }
    void Clear();

    /// None for who gives no lessons.
    static const char* GetTemplatePath(int inType);
    static Vec2 GetCharacterPos(int inType);
    static Vec2 GetCharacterHidingPos(int inType);

private:
    static Ref<InGameTutoCharacter> CreateCharacter(int inType);
    void SlideTo(Vec2 inPlace, Callback<> onArrived);

    std::map<int, Ref<InGameTutoCharacter>> _characters;
    Ref<InGameTutoCharacter> _currentCharacter;
    bool _hasMovingCharacter = false;
};
