#include "worldmap/banners/UIBanner.h"
#include "engine/motion/Animator.h"
#include "events/popups/PopupSpecialOffer.h"
#include "foundation/helpers/MRVCommon.h"

COMPONENT(UIBanner);

namespace {
constexpr const char* UPDATE_KEY = "Co_Update";
}

void UIBanner::Fields(FieldList& f)
{
    f("bannerPosList_Left", bannerPosList_Left)("bannerPosList_Right", bannerPosList_Right)("m_animation",
                                                                                            m_animation);
}

void UIBanner::OnCreate()
{
    Messages<PopupSpecialOffer::MessageBought>().Add(
        this, [this](auto&) { RemoveBanner(BANNER_ID_SPECIAL_OFFER); });
}

// ---- Coming and going

Ref<UIBannerBase> UIBanner::Find(EWorldBannerId inId) const
{
    const auto found =
        std::ranges::find_if(bannerList, [=](auto& inBanner) { return inBanner->HasId(inId); });
    return found == bannerList.end() ? nullptr : *found;
}

void UIBanner::AddBanner(EWorldBannerId inId)
{
    if (!Find(inId))
        if (const auto banner = UIBannerBase::GetUIBanner(inId))
            AddBanner(banner);
}

void UIBanner::AddBanner(Ref<UIBannerBase> inBanner)
{
    inBanner->StartBanner();
    bannerList.push_back(inBanner);
    ArrangeBannerList();
    Play();
}

void UIBanner::RemoveBanner(EWorldBannerId inId)
{
    if (const auto banner = Find(inId))
        RemoveBanner(banner);
}

void UIBanner::RemoveBanner(Ref<UIBannerBase> inBanner)
{
    std::erase(bannerList, inBanner);
    inBanner->sceneObject().Destroy();
    ArrangeBannerList();
    Play();
}

void UIBanner::RemoveBannerAll()
{
    for (const auto& banner : std::exchange(bannerList, {}))
        banner->sceneObject().DestroyNow();
    Stop();
}

void UIBanner::ArrangeBannerList()
{
    std::ranges::stable_sort(bannerList, {}, [](auto& inBanner) { return inBanner->GetOrder(); });
    size_t taken[2] = {};
    for (const auto& banner : bannerList) {
        const bool isRight = banner->GetPosition() == EWorldMapBannerPos::right;
        const auto& slots = isRight ? bannerPosList_Right : bannerPosList_Left;
        const size_t slot = taken[isRight]++;
        // A banner without a slot becomes a hidden child of this object: without a parent it would end with
        // the next change of scenes.
        banner->sceneObject().SetParent(slot < slots.size() ? slots[slot] : Ref(sceneObject()), EKeep::LOCAL);
        if (slot >= slots.size())
            banner->sceneObject().SetActive(false);
        banner->transform().SetLocalPosition({});
        banner->transform().SetLocalScale(1);
    }
}

// ---- The countdowns

void UIBanner::Play()
{
    Stop();
    if (sceneObject().IsActive() && !bannerList.empty())
        StartRoutine(Co_Update(), UPDATE_KEY);
}

void UIBanner::Stop()
{
    StopRoutine(UPDATE_KEY);
}

Routine UIBanner::Co_Update()
{
    for (;;) {
        const size_t before = bannerList.size();
        for (size_t i = before; i-- > 0;) {
            bannerList[i]->UpdateBannerInfo();
            if (bannerList[i]->IsBannerDisable()) {
                bannerList[i]->sceneObject().Destroy();
                bannerList.erase(bannerList.begin() + i);
            }
        }
        if (bannerList.size() < before)
            ArrangeBannerList();
        co_await Seconds{1};
    }
}

// ---- In and out of sight

void UIBanner::Show()
{
    if (!std::exchange(isShowing, true))
        m_animation->Play(MRVCommon::IsIPhoneX() ? "show_x" : "show");
}

void UIBanner::Hide(bool inImmediately)
{
    if (std::exchange(isShowing, false) || inImmediately)
        m_animation->Play(inImmediately ? "hided" : MRVCommon::IsIPhoneX() ? "hide_x" : "hide");
}
