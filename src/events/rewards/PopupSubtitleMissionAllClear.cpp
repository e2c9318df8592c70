#include "events/rewards/PopupSubtitleMissionAllClear.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/motion/Figure.h"
#include "events/rewards/AllClearRewardIcon.h"
#include "events/rewards/CounterMessages.h"
#include "server/client/model/ServerModel.h"
#include "social/HeartSimulator.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/PopupAttribute.h"

POPUP(PopupSubtitleMissionAllClear,
      .local_path = "Prefabs/UI/Popup/WorldMap/SubtitleMisionAllClear/PopupSubtitleMissionAllClear",
      .sync = false);

using Popup = PopupSubtitleMissionAllClear;

namespace {
constexpr float FLIGHT_SECONDS = 0.5f;

const ServerDatas::UserAttr& Stored()
{
    return *ServerModel::Instance().user_attr;
}

Vec2 PlaceOf(const Component& inElement)
{
    return inElement.sceneObject().rectTransform().AnchoredPosition();
}
} // namespace

void Popup::Fields(FieldList& f)
{
    MrvPopup::Fields(f);
    f("TXT_touchInput", TXT_touchInput)("_icons", _icons)("_effects", _effects)("particle", particle);
    f("m_spine_brum", m_spine_brum)("m_spine_tundo", m_spine_tundo)("m_spine_pokko", m_spine_pokko);
}

void Popup::Methods(MethodList& m)
{
    MrvPopup::Methods(m);
    m("OnStartJumpIcons", &Popup::OnStartJumpIcons)("OnClick", &Popup::OnClick);
}

// ---- Getting ready

void Popup::PrevOpen()
{
    MrvPopup::PrevOpen();
    for (const auto& angel : {m_spine_brum, m_spine_tundo, m_spine_pokko}) {
        angel->SetTimeScale(0);
        angel->sceneObject().SetActive(!GetParam<bool>(EParam::B_ANGEL_DISABLE));
    }
    SetTouchTextEnable(false);
    ShowEffects(false);
    for (const auto& icon : _icons) {
        icon->sceneObject().SetActive(false);
        icon->SetLayerOrder(sortingLayerName(), sortingOrder() + 15);
    }
    if (!IsInModel() || GetParam<bool>(EParam::B_COMES_BY_MAIL))
        return;
    // The counters go back, so that they have something to count up.
    for (const ItemIdsData& reward :
         ItemIdsData::ParseItemIDs(GetParam<std::string>(EParam::S_REWARD_ITEM_IDS)))
        if (reward.item_type == EItemType::CASH)
            Publish(MessageCashCount{std::max(Stored().cash - reward.item_count, 0)});
        else if (reward.item_type == EItemType::HEART)
            Publish(
                MessageHeartCount{std::max(Stored().heart - reward.item_count, 0), false, reward.item_count});
}

void Popup::OnStartJumpIcons()
{
    OpenHud();
    FillIcons();
    NextStep();
    SetAngels();
}

void Popup::OpenHud()
{
    Publish(MessageDepth{"Heart,Cash", sortingLayerName(), sortingOrder() + 10, false});
}

void Popup::FillIcons()
{
    constexpr float APART = 200;
    Icons placed;
    if (HasParam(EParam::S_REWARD_CUSTOM_ITEM_IDS)) {
        auto parts = Text::Split(GetParam<std::string>(EParam::S_REWARD_CUSTOM_ITEM_IDS), ',');
        parts.resize(2);
        placed.emplace_back(_icons[0])->SetIcon(parts[0], parts[1]);
    } else {
        for (const std::string& reward : Text::Split(GetParam<std::string>(EParam::S_REWARD_ITEM_IDS), ','))
            if (placed.size() < _icons.size())
                placed.emplace_back(_icons[placed.size()])->SetIcon(reward);
    }
    std::ranges::stable_sort(placed, {}, [](const auto& inIcon) { return inIcon->rewardData().item_type; });
    for (size_t i = 0; i < placed.size(); ++i)
        placed[i]->sceneObject().rectTransform().SetAnchoredPosition(
            {APART * (i - (placed.size() - 1) / 2.f), PlaceOf(*placed[i]).y});
}

// They stand at both ends of the row.
void Popup::SetAngels()
{
    if (!m_spine_brum->sceneObject().IsActiveSelf())
        return;
    Vec2 left, right;
    for (const auto& icon : FilledIcons()) {
        const Vec2 place = PlaceOf(*icon);
        left = place.x <= left.x ? place : left;
        right = place.x >= right.x ? place : right;
    }
    const std::pair<Ref<Figure>, Vec2> angels[] = {{m_spine_pokko, left + Vec2{-260, 0}},
                                                   {m_spine_brum, right + Vec2{230, 130}},
                                                   {m_spine_tundo, right + Vec2{260, -80}}};
    for (const auto& [angel, place] : angels) {
        angel->SetTimeScale(1);
        angel->sceneObject().rectTransform().SetAnchoredPosition(place);
        angel->SetAnimation("start1", false);
        angel->AddAnimation("idle1", true);
    }
    m_spine_brum->Marked.Add(this, [this](auto&) {
        particle->sceneObject().SetActive(true);
        particle->Play();
    });
}

// ---- The steps

void Popup::NextStep()
{
    switch (_step = EStep(int(_step) + 1)) {
    case EStep::APPEAR_WITH_ITEMS:
        PlaySound("UI_All_Clear_Touch", "sfx_ui");
        return JumpIcons();
    case EStep::WAIT_FOR_TOUCH_SCREEN:
        SetTouchTextEnable(true);
        return ShowEffects(true);
    case EStep::SEND_WITH_ITEMS:
        for (const auto& angel : {m_spine_brum, m_spine_tundo, m_spine_pokko})
            angel->SetAnimation("disappear1", false);
        PlaySound("UI_All_Clear_Reward", "sfx_ui");
        ShowEffects(false);
        return SendIcons();
    default:
        StartRoutine(Co_Leave());
    }
}

void Popup::OnClick()
{
    if (_step != EStep::WAIT_FOR_TOUCH_SCREEN)
        return;
    NextStep();
    SetTouchTextEnable(false);
}

// The step itself counts as one more flight, so that it also ends when no icon flies.
void Popup::JumpIcons()
{
    const Icons icons = FilledIcons();
    _flyingCount = int(icons.size()) + 1;
    for (const auto& icon : icons) {
        const auto landed = [=, this] {
            icon->EnableTextCount();
            icon->PlayCreationAnimation();
            OnLanded();
        };
        icon->sceneObject().SetActive(true);
        icon->HideText();
        icon->SendTo({this, landed}, GetParam<Vec3>(EParam::V_ITEM_APPEAR_POS).XY(),
                     icon->transform().Position().XY(), 0, 1, FLIGHT_SECONDS);
    }
    OnLanded();
}

void Popup::SendIcons()
{
    _flyingCount = 1;
    for (const auto& icon : FilledIcons()) {
        const auto landed = [=, this] {
            CountUp(icon->rewardData());
            icon->PlayHitAnimation();
            OnLanded();
        };
        const auto fly = [=, this](Vec3 inCounter) {
            ++_flyingCount;
            icon->PlayMovingAnimation();
            icon->SendTo({this, landed}, icon->transform().Position().XY(), inCounter.XY(), 1, 0.4f,
                         FLIGHT_SECONDS);
        };
        const EItemType type = icon->rewardData().item_type;
        icon->DisableTextCount();
        Publish(MessagePosition{type == EItemType::CASH    ? "Cash"
                                : type == EItemType::HEART ? "Heart"
                                                           : "GameStartButton",
                                {this, fly}});
    }
    OnLanded();
}

void Popup::OnLanded()
{
    if (--_flyingCount == 0)
        NextStep();
}

void Popup::CountUp(const ItemIdsData& inReward) const
{
    const int count = inReward.item_count;
    if (inReward.item_type == EItemType::CASH)
        Publish(MessageCashCount{Stored().cash + (IsInModel() ? 0 : count), true});
    else if (inReward.item_type == EItemType::HEART)
        Publish(MessageHeartCount{
            IsInModel() ? Stored().heart : HeartSimulator::Instance().HeartCount() + count, true});
}

Routine Popup::Co_Leave()
{
    co_await Seconds{1};
    Exit();
}

void Popup::PostClose()
{
    Publish(MessagePop{"Heart,Cash"});
    _touchBlink.Kill();
}

// However the popup ends, the counters show what the player has. Only rewards that have landed before the
// server gave them stay counted: its answer is about to say the same.
void Popup::OnDestroy()
{
    if (_step == EStep::FINISH && !IsInModel())
        return;
    HeartSimulator& hearts = HeartSimulator::Instance();
    hearts.SetFakeValue(0);
    Publish(MessageCashCount{Stored().cash});
    Publish(MessageHeartCount{std::max(hearts.HeartCount(), Stored().heart)});
}

// ---- Around the row

void Popup::SetTouchTextEnable(bool inIsOn)
{
    Transform& prompt = TXT_touchInput->transform();
    _touchBlink.Kill();
    TXT_touchInput->SetActive(inIsOn);
    prompt.SetLocalScale(1);
    if (inIsOn)
        _touchBlink = Tween::Sequence(
                          {Tween::Pause(3), Tween::Scale(prompt, 1.1f, 0.2f), Tween::Scale(prompt, 1, 0.2f)})
                          .Loop();
}

void Popup::ShowEffects(bool inIsOn) const
{
    for (const auto& effect : _effects)
        effect->SetActive(inIsOn);
}

Popup::Icons Popup::FilledIcons() const
{
    Icons filled = _icons;
    std::erase_if(filled, [](const auto& inIcon) { return inIcon->rewardData().item_type == EItemType{}; });
    return filled;
}
