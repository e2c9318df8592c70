#include "worldmap/banners/EventBanners.h"
#include "base/Random.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "events/Countdown.h"
#include "events/EventController.h"
#include "events/PermanentEventExtension.h"
#include "events/SpecialOfferManager.h"
#include "events/popups/PopupEventCollect.h"
#include "events/popups/PopupHotTimeRoulette.h"
#include "events/popups/PopupSpecialOffer.h"
#include "ui/MrvTouchManager.h"
#include "ui/PopupManager.h"
#include "worldmap/banners/UIBanner.h"

COMPONENT(UIBannerCollectWaffle);
COMPONENT(UIBannerHotTimeRoulette);
COMPONENT(UIBannerSpecialOffer);

void UIBannerCountdown::Fields(FieldList& f)
{
    UIBannerBase::Fields(f);
    f("spine", spine)("TXT_RemainTime", TXT_RemainTime);
}

void UIBannerCountdown::UpdateBannerInfo()
{
    if (!TXT_RemainTime->sceneObject().IsActive())
        return;
    remainTime = Countdown::SecondsUntil(_endTime);
    TXT_RemainTime->SetText(Countdown::DaysOrClock(_endTime));
}

void UIBannerCountdown::Idle()
{
    spine->Completed.Add(this, &UIBannerCountdown::AnimationState_Complete);
    spine->SetAnimation("idle1", false);
}

void UIBannerCountdown::AnimationState_Complete(const std::string&)
{
    spine->SetAnimation(Random::Int(0, 100) > 20 ? "idle1" : "idle2", false);
}

void UIBannerCountdown::Loop(std::string_view inAnimation)
{
    spine->Completed.Remove(this, &UIBannerCountdown::AnimationState_Complete);
    spine->SetAnimation(inAnimation, true);
}

void UIBannerCountdown::Open(const ComponentType& inPopup, Hashtable inParam)
{
    if (UIBanner::IsShowing() && PopupManager::Instance().hasNoPopup() && !TouchUtil::IsTouching())
        PopupManager::Instance().Show({&inPopup, {}, {}, std::move(inParam)});
}

// ---- The three kinds

void UIBannerCollectWaffle::StartBanner()
{
    SetSpine(*spine, "");
    Idle();
    if (const auto* event =
            EventController::Current().FirstEvent(ServerStatics::EEventCondition::COLLECT_WAFFLES)) {
        _endTime = DateTime::Parse(event->ui_out).value_or(DateTime());
        UpdateBannerInfo();
    }
}

void UIBannerCollectWaffle::OnClickButton()
{
    Open(ComponentType::Of<PopupEventCollect>(), {{"endtime", _endTime.ToText()}});
}

void UIBannerHotTimeRoulette::StartBanner()
{
    SetSpine(*spine, "");
    Idle();
    if (const auto* event =
            PermanentEventExtension::FirstEnabledForUI(ServerStatics::PermanentEvent::HOT_TIME_ROULETTE)) {
        _endTime = event->ui_out();
        UpdateBannerInfo();
    }
}

void UIBannerHotTimeRoulette::OnClickButton()
{
    Open(ComponentType::Of<PopupHotTimeRoulette>());
}

void UIBannerSpecialOffer::StartBanner()
{
    if (!SpecialOfferManager::It().Init())
        return;
    SetSpine(*spine, "");
    Loop("idle1");
    _endTime = SpecialOfferManager::It().EndTime();
    UpdateBannerInfo();
}

void UIBannerSpecialOffer::OnClickButton()
{
    Open(ComponentType::Of<PopupSpecialOffer>(),
         {{"specialOfferData", SpecialOfferManager::It().RunningOfferData()}});
}
