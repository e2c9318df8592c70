#pragma once
#include "engine/SceneObject.h"

class Figure;
class Image;
class Label;

/// The next reward for invitations, and a gauge that fills towards it. A full one gives the reward.
class InviteLadder : public Component {
public:
    /// bRefreshReward: the one before has just been given, and this one leaps onto its place.
    void SetInviteInfo(bool bRefreshReward);
    /// From the gauge's first move until a reward is the player's: the heart box holds still.
    bool inviteProgressBarMoving = false;

    void Fields(FieldList& f) override;

private:
    void LetRewardLeap();
    Routine Co_InviteProgressBar(float inCurrent, float inTarget, std::string inItemIds, int inRewardId);
    void OnOpened(const std::string&) { _isOpen = true; }
    void Claim(int inRewardId);
    void SetGauge(float inWidth);

    Ref<SceneObject> OBJ_inviteAllClear, OBJ_invitable, m_particle_invite_reward_open;
    Ref<Image> IMG_inviteReawrdImg, IMG_inviteProgressGage;
    Ref<Label> TXT_inviteRewardName, TXT_inviteRewardCondition, TXT_inviteProgressCount;
    Ref<Figure> m_spine_cloud, m_spine_reward;
    bool _isOpen = false;
};
