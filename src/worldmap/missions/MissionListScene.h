#pragma once
#include "engine/Component.h"

class Animator;
class Figure;

/// The little stage beside the list of missions: two friends who idle in turn and cheer for what is done, the
/// area's prop, and the gift box.
class MissionListScene : public Component {
public:
    /// All stand still until `Begin`, whatever they are told.
    void Prepare(int inAreaId);
    void Begin();

    /// At the beginning of a mission's tick, and at its end.
    void Cheer(bool inIsOn);
    /// inKind: "idle" or "clear".
    void PlayProp(std::string_view inKind);
    /// inState: of the popup's machine.
    void Congratulate(std::string_view inState);
    /// The box stands there at once; it comes up; it opens.
    void ShowGift();
    void BringGift();
    void OpenGift();
    /// Nothing is left to do.
    void Rest();

    /// The box stands, and may be opened.
    bool isGetableReward = false;

    void Fields(FieldList& f) override;

private:
    /// What the two friends do when a motion ends.
    enum class EThen { NOTHING, IDLE, REWARD, OPEN };
    void PlayBoth(std::string_view inAnimation, EThen inThen);
    void AnimationState_Complete_Brum(const std::string&);
    void AnimationState_Complete_Pokko(const std::string&);
    void GoOn(Figure& ioFriend, int& ioIdle, int inOtherIdle, int inIdleCount, int inOutOf);

    Ref<Figure> m_spine_brum, m_spine_pokko, m_spine_crab, m_spine_reward, m_spine_prob,
        m_spine_congratulation, m_spine_zibzab;
    Ref<Animator> m_mission_animator;

    int _areaId = 0;
    EThen _then = EThen::NOTHING;
    /// The numbers of their present idle motions.
    int animation_brum = 1, animation_pokko = 1;
    /// They have their pose for good.
    bool alreadyAnimationPlay = false;
};
