#include "worldmap/missions/MissionListScene.h"
#include "base/Random.h"
#include "engine/SceneObject.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Figure.h"
#include "ui/sound/SoundManager.h"

COMPONENT(MissionListScene);

void MissionListScene::Fields(FieldList& f)
{
    f("brum", m_spine_brum)("pokko", m_spine_pokko)("crab", m_spine_crab)("gift", m_spine_reward);
    f("prop", m_spine_prob)("congratulation", m_spine_congratulation)("zibzab", m_spine_zibzab);
    f("m_mission_animator", m_mission_animator);
}

void MissionListScene::Prepare(int inAreaId)
{
    _areaId = inAreaId;
    m_mission_animator->Play("idle");
    m_spine_reward->SetAnimation("hide1", false);
    m_spine_crab->sceneObject().SetActive(false);
    m_spine_zibzab->sceneObject().SetActive(false);
    for (const auto& figure : sceneObject().GetComponentsBelow<Figure>())
        figure->SetTimeScale(0);
    m_spine_brum->Completed.Add(this, &MissionListScene::AnimationState_Complete_Brum);
    m_spine_pokko->Completed.Add(this, &MissionListScene::AnimationState_Complete_Pokko);
    m_spine_crab->Completed.Add(this, [this](auto&) { m_spine_crab->sceneObject().SetActive(false); });
}

void MissionListScene::Begin()
{
    for (const auto& figure : sceneObject().GetComponentsBelow<Figure>())
        if (figure != m_spine_congratulation)
            figure->SetTimeScale(1);
    if (!alreadyAnimationPlay)
        PlayBoth("idle1", EThen::IDLE);
}

// ---- The friends

void MissionListScene::PlayBoth(std::string_view inAnimation, EThen inThen)
{
    _then = std::max(_then, inThen);
    m_spine_brum->SetAnimation(inAnimation, false);
    m_spine_pokko->SetAnimation(inAnimation, false);
}

void MissionListScene::AnimationState_Complete_Brum(const std::string&)
{
    GoOn(*m_spine_brum, animation_brum, animation_pokko, 3, 11);
}

void MissionListScene::AnimationState_Complete_Pokko(const std::string&)
{
    constexpr int WITH_THE_CRAB = 5;
    GoOn(*m_spine_pokko, animation_pokko, animation_brum, 5, 14);
    if (_then != EThen::IDLE || animation_pokko != WITH_THE_CRAB)
        return;
    m_spine_crab->sceneObject().SetActive(true);
    m_spine_crab->SetAnimation("start1", false);
}

// Only one of them does something special at a time, and never the same twice.
void MissionListScene::GoOn(Figure& ioFriend, int& ioIdle, int inOtherIdle, int inIdleCount, int inOutOf)
{
    if (_then == EThen::IDLE) {
        const int drawn = Random::Int(1, inOutOf + 1);
        ioIdle = drawn <= inIdleCount && inOtherIdle == 1 && drawn != ioIdle ? drawn : 1;
        ioFriend.SetAnimation(Text::Format("idle{0}", ioIdle), false);
    } else if (_then != EThen::NOTHING) {
        ioFriend.SetAnimation(_then == EThen::REWARD ? "reward1" : "open1", true);
    }
}

void MissionListScene::Cheer(bool inIsOn)
{
    if (alreadyAnimationPlay)
        return;
    if (inIsOn) {
        SoundManager::Instance().Play("UI_Mission_Character", "sfx_ui");
        PlayBoth("clear1", EThen::IDLE);
    }
    PlayProp(inIsOn ? "clear" : "idle");
}

// An area without a prop of its own keeps that of the one before.
void MissionListScene::PlayProp(std::string_view inKind)
{
    for (int area = _areaId; area >= 1; --area)
        if (const std::string name = Text::Format("{0}{1}", inKind, area); m_spine_prob->HasAnimation(name))
            return m_spine_prob->SetAnimation(name, true);
}

// ---- The gift

void MissionListScene::Congratulate(std::string_view inState)
{
    m_mission_animator->Play(inState);
    m_spine_congratulation->SetTimeScale(1);
}

void MissionListScene::ShowGift()
{
    alreadyAnimationPlay = isGetableReward = true;
    Congratulate("cleared");
    PlayBoth("idle_to_reward", EThen::REWARD);
    m_spine_reward->SetAnimation("idle1", true);
    PlayProp("clear");
}

void MissionListScene::BringGift()
{
    PlayBoth("idle_to_reward", EThen::REWARD);
    m_spine_reward->SetAnimation("create1", false);
    m_spine_reward->Completed.Add(this, [this](const std::string& inEnded) {
        if (inEnded != "create1")
            return;
        isGetableReward = true;
        m_spine_reward->SetAnimation("idle1", true);
    });
    PlayProp("clear");
}

void MissionListScene::OpenGift()
{
    m_spine_reward->SetAnimation("open1", false);
    PlayBoth("reward_to_open", EThen::OPEN);
}

void MissionListScene::Rest()
{
    alreadyAnimationPlay = true;
    _then = EThen::NOTHING;
    Congratulate("cleared");
    m_spine_pokko->SetAnimation("comingsoon", true);
    m_spine_brum->SetAnimation("open1", true);
    m_spine_reward->SetAnimation("hide1", false);
    m_spine_zibzab->sceneObject().SetActive(true);
}
