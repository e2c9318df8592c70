#pragma once
#include "engine/motion/Tween.h"
#include "ui/MrvPopup.h"

class AllClearRewardIcon;
class Figure;
class ParticleSystem;
struct ItemIdsData;

/// Hands a reward over: its icons jump into a row between the friends, and at a touch they fly into the
/// counters. It tells the server nothing.
class PopupSubtitleMissionAllClear : public MrvPopup, public I_WorldMapUI {
public:
    enum class EParam {
        /// "1:0:50,5:0:5": six at most.
        S_REWARD_ITEM_IDS,
        /// The `Vec3` in the world that they jump out of.
        V_ITEM_APPEAR_POS,
        /// The user model holds them already.
        B_UPDATE_FROM_SERVER_DATA,
        /// Without the friends.
        B_ANGEL_DISABLE,
        /// In place of the items: the key of a name, and after a comma the address of a picture.
        S_REWARD_CUSTOM_ITEM_IDS,
        /// They wait in the mailbox: the counters stay as they are.
        B_COMES_BY_MAIL,
    };
    enum class EStep { START, APPEAR_WITH_ITEMS, WAIT_FOR_TOUCH_SCREEN, SEND_WITH_ITEMS, FINISH };

    /// The opening clip calls the first, a touch anywhere the second.
    void OnStartJumpIcons();
    void OnClick();

    bool TopUIEnable() const override { return true; }
    bool BottomUIEnable() const override { return false; }
    void Fields(FieldList& f) override;
    void Methods(MethodList& m) override;

protected:
    void PrevOpen() override;
    void PostClose() override;
    void OnDestroy() override;

private:
    using Icons = std::vector<Ref<AllClearRewardIcon>>;
    void OpenHud();
    void FillIcons();
    void SetAngels();
    void NextStep();
    void JumpIcons();
    void SendIcons();
    void OnLanded();
    void CountUp(const ItemIdsData& inReward) const;
    void SetTouchTextEnable(bool inIsOn);
    void ShowEffects(bool inIsOn) const;
    Routine Co_Leave();
    /// Those that show something.
    Icons FilledIcons() const;
    bool IsInModel() const { return GetParam<bool>(EParam::B_UPDATE_FROM_SERVER_DATA); }

    Ref<SceneObject> TXT_touchInput;
    Icons _icons;
    /// Seen while the row stands.
    std::vector<Ref<SceneObject>> _effects;
    Ref<Figure> m_spine_brum, m_spine_tundo, m_spine_pokko;
    Ref<ParticleSystem> particle;

    EStep _step = EStep::START;
    int _flyingCount = 0;
    Tween _touchBlink;
};
