#include "social/hearts/InviteLadder.h"
#include "engine/files/Preferences.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "events/rewards/PopupCommonReward.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "server/client/api/Server.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"
#include "ui/PopupManager.h"

COMPONENT(InviteLadder);

using ExtensionMethod::IntValue, ProjectExtensions::Locale;

namespace {
constexpr Vec2 FULL_GAUGE = {200, 21}, REWARD_PLACE = {0, -40};
/// The width that the gauge has come to, so that it goes on from there.
constexpr const char* GAUGE_PREFERENCE = "invite_progressbar";
} // namespace

void InviteLadder::Fields(FieldList& f)
{
    f("OBJ_inviteAllClear", OBJ_inviteAllClear)("OBJ_invitable", OBJ_invitable)("m_spine_cloud",
                                                                                m_spine_cloud);
    f("m_particle_invite_reward_open", m_particle_invite_reward_open)("m_spine_reward", m_spine_reward);
    f("IMG_inviteReawrdImg", IMG_inviteReawrdImg)("IMG_inviteProgressGage", IMG_inviteProgressGage);
    f("TXT_inviteRewardName", TXT_inviteRewardName)("TXT_inviteRewardCondition", TXT_inviteRewardCondition);
    f("TXT_inviteProgressCount", TXT_inviteProgressCount);
}

void InviteLadder::SetInviteInfo(bool bRefreshReward)
{
    StopAllRoutines();
    m_particle_invite_reward_open->SetActive(false);
    m_spine_reward->SetAnimation("idle1", true);
    const ServerModel& model = ServerModel::Instance();
    const auto& steps = Statics::Instance().invite_reward;
    int last = 0, unrewarded = IntValue(model.user_data->invite_count);
    for (const auto& claimed : model.invite_reward_id_list) {
        last = std::max(last, IntValue(claimed.id));
        if (const auto* row = steps.Find(IntValue(claimed.id)))
            unrewarded -= row->invite_count;
    }

    const auto* step = steps.Find(last + 1);
    OBJ_inviteAllClear->SetActive(!step);
    OBJ_invitable->SetActive(step);
    if (!step) {
        TXT_inviteRewardCondition->SetText(Locale("POPUP_HEARTBOX_INVITE_ALL_CLEAR"));
        TXT_inviteProgressCount->SetText(Locale("COMMON_MAX"));
        return SetGauge(FULL_GAUGE.x);
    }
    const ItemIdsData reward = ItemIdsData::ParseItemIDs(step->item_ids)[0];
    TXT_inviteRewardName->SetText(Text::Format("{0} x{1:N0}", reward.name(), reward.item_count));
    IMG_inviteReawrdImg->SetSprite(reward.GetSpriteImage());
    IMG_inviteReawrdImg->SetNativeSize();
    if (bRefreshReward)
        LetRewardLeap();
    TXT_inviteRewardCondition->SetText(Text::Replace(Locale("POPUP_HEARTBOX_INVITE_CONDITION"),
                                                     "[user_count]", std::to_string(step->invite_count)));
    const int progress = std::min(step->invite_count, unrewarded);
    TXT_inviteProgressCount->SetText(Text::Format("{0}/{1}", progress, step->invite_count));
    StartRoutine(Co_InviteProgressBar(Preferences::GetFloat(GAUGE_PREFERENCE),
                                      progress >= 1 ? float(progress) / step->invite_count : 0,
                                      step->item_ids, step->id));
}

void InviteLadder::LetRewardLeap()
{
    m_spine_cloud->SetAnimation("start1", false);
    RectTransform& picture = IMG_inviteReawrdImg->sceneObject().rectTransform();
    picture.SetLocalScale({0, 0, 1});
    Tween::AnchoredMove(picture, REWARD_PLACE, 0.5f).Jump(100);
    Tween::Scale(picture, 1, 0.5f);
}

Routine InviteLadder::Co_InviteProgressBar(float inCurrent, float inTarget, std::string inItemIds,
                                           int inRewardId)
{
    inviteProgressBarMoving = true;
    const float width = inTarget * FULL_GAUGE.x;
    SetGauge(inCurrent);
    if (width != inCurrent)
        co_await Tween::Number(*this, inCurrent, width, 1, {this, &InviteLadder::SetGauge})
            .SetEase(EEase::LINEAR);
    Preferences::Set(GAUGE_PREFERENCE, width);
    if (inTarget < 1) {
        inviteProgressBarMoving = false;
        co_return;
    }

    m_spine_reward->SetAnimation("open1", false);
    m_particle_invite_reward_open->SetActive(true);
    m_spine_reward->Completed.Add(this, &InviteLadder::OnOpened);
    _isOpen = false;
    co_await Until([this] { return _isOpen; });
    const Hashtable reward{{"item_ids", inItemIds}};
    if (!PopupManager::Instance().Show<PopupCommonReward>({}, {this, [=, this](auto&) { Claim(inRewardId); }},
                                                          reward))
        Claim(inRewardId);
}

// After a failure the gauge stays full, and the tab tries again when it is next opened.
void InviteLadder::Claim(int inRewardId)
{
    Server::batch({Server::reward_invite_campaign(inRewardId), Server::reward_invite_campaign_status()})
        .SendBehindSpinner({this, [this](bool inIsSuccess) {
                                inviteProgressBarMoving = false;
                                if (!inIsSuccess)
                                    return;
                                Preferences::Delete(GAUGE_PREFERENCE);
                                SetInviteInfo(true);
                            }});
}

void InviteLadder::SetGauge(float inWidth)
{
    IMG_inviteProgressGage->SetEnabled(inWidth > 0);
    IMG_inviteProgressGage->sceneObject().rectTransform().SetSize({inWidth, FULL_GAUGE.y});
}
