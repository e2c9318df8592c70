#include "worldmap/banners/UIBannerCashTree.h"
#include "engine/interface/Label.h"
#include "engine/motion/Figure.h"
#include "events/PermanentEventExtension.h"
#include "foundation/helpers/ProjectExtensions.h"
#include "payment/PopupCashTree.h"
#include "server/client/model/ServerModel.h"
#include "server/data/statics/Statics.h"

COMPONENT(UIBannerCashTree);

using ProjectExtensions::Locale;

namespace {
constexpr int PAYMENT_EVENT_ID = 1001;
}

void UIBannerCashTree::Fields(FieldList& f)
{
    UIBannerCountdown::Fields(f);
    f("TXT_CashTree", TXT_CashTree)("TXT_Used", TXT_Used)("_talkBubbleAnimator", _talkBubbleAnimator);
    f("TXT_TalkBubble", TXT_TalkBubble);
}

void UIBannerCashTree::StartBanner()
{
    SetSpine(*spine, "");
    UpdateStatus();
    Messages<MessageUpdateStatus>().Add(this, [this](auto&) { UpdateStatus(); });
}

void UIBannerCashTree::UpdateStatus()
{
    const bool isRunning = CashTreeStatus::IsRunning(),
               isUsed = isRunning && CashTreeStatus::WasCollectedToday();
    TXT_CashTree->SetActive(!isRunning);
    TXT_Used->SetActive(isUsed);
    TXT_RemainTime->sceneObject().SetActive(isRunning && !isUsed);
    isUsed ? Loop("dimd1") : Idle();

    std::string words;
    if (isRunning) {
        _endTime = DateTime::Parse(ServerModel::Instance().cash_tree->end_date).value_or(DateTime());
        words = isUsed ? "" : Locale("BANNER_CASHTREE_TALKBUBBLE_USABLE");
        UpdateBannerInfo();
    } else {
        if (const auto* event =
                PermanentEventExtension::FirstEnabledForUI(ServerStatics::PermanentEvent::CASH_TREE))
            _endTime = event->end();
        if (const auto* row = Statics::Instance().payment.First(
                [](auto& inRow) { return inRow.event_id == PAYMENT_EVENT_ID; }))
            words = Locale("BANNER_CASHTREE_TALKBUBBLE", CashTreeStatus::Worth(row->dc_price_percent));
    }
    _talkBubbleAnimator->SetActive(!words.empty());
    TXT_TalkBubble->SetText(words);
}

void UIBannerCashTree::OnClickButton()
{
    Open(ComponentType::Of<PopupCashTree>());
}
