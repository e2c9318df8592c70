#pragma once
#include "base/Event.h"
#include "engine/Component.h"
#include "engine/draw/Sprite.h"

class Animator;
class Figure;
class Image;
class Label;
class SceneObject;
class SoundSource;

/// The roulette's wheel of eight slots, and who turns it. The server draws the prize; the wheel only shows
/// it.
class HotTimeRoulette : public Component {
public:
    /// inEventId names the rewards: the `subevent_id` of the event.
    void Init(Callback<> inCallbackSpin, int inEventId);
    void Reset(int inEventId);
    void Enter();
    /// The character winds up; the wheel turns from his slap on.
    void Spin(int inEventId);
    /// Comes to rest on this prize, after three seconds of turning at least.
    void Stop(const std::string& inItemIds);
    void SetButtonOn(bool inIsOn);
    /// Whether the second holds as many items, and each of the first somewhere in its text.
    static bool Equals(const std::string& inItemIds1, const std::string& inItemIds2);
    Figure& Character() const { return *_character; }

    /// The wheel has come to rest.
    Event<> _callbackSpin;

    void Fields(FieldList& f) override;

protected:
    void OnStart() override;

private:
    void OnCharacterEvent(const std::string& inEvent);
    Routine Co_Spin();
    Routine Co_Stop(std::string inItemIds);
    Routine Co_SlowTicks();
    /// -1 for none.
    int SlotOf(const std::string& inItemIds) const;

    Ref<Animator> _animator;
    /// The button, and what stands in its place while the wheel turns.
    std::vector<Ref<SceneObject>> _spinBtn;
    std::vector<Ref<Image>> _slots, _icons;
    std::vector<Ref<Label>> _counts;
    std::vector<Asset<Sprite>> _slotSprite;
    Asset<Sprite> _jackpotSlot, _jackpotIcon;
    /// Degrees a second.
    float _spinSpeed = 0;
    Ref<SceneObject> _pivot;
    Ref<Figure> _character;

    std::vector<std::string> _itemIds;
    RoutineHandle _co_spin;
    /// None when they can't be heard.
    Ref<SoundSource> _ticks;
    /// The wheel hasn't turned long enough yet.
    bool _spin = false;
};
