#pragma once
#include "base/DateTime.h"
#include "ui/MrvPopup.h"

class Figure;
class Image;
class Label;
namespace ServerDatas {
struct UserEventRaffleResult;
}
namespace ServerStatics {
struct EventGifts;
struct Events;
} // namespace ServerStatics

/// The collection event: its seven prizes, how much the player has collected, and the trade of that for a
/// draw. The parameter "endtime" says, as a text, until when it is to be seen.
class PopupEventCollect : public MrvPopup, public I_WorldMapUI {
public:
    bool TopUIEnable() const override { return false; }
    bool BottomUIEnable() const override { return false; }

    void SetMyWaffleCount();
    void OnButtonEvent(Ref<Button> inButton) override;
    void Fields(FieldList& f) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    /// nullptr when it is over, which the player is told.
    const ServerStatics::Events* RunningEvent();
    void ShowGift(const ServerStatics::EventGifts& inGift);
    Routine Co_Countdown(DateTime inEnd);
    Routine Co_OpenShutter();
    void SetShutter(float inClosed);

    void GoToStage();
    void Trade();
    void OnTraded(bool inIsSuccess, const ServerDatas::UserEventRaffleResult* inResult);
    void TellOfMail(const std::string& inText);
    void CloseAfter(const std::string& inText, const std::string& inTitle = "");

    Ref<SceneObject> IMG_progress_gage, RT_shutter;
    Ref<Button> BTN_close, BTN_getReward, BTN_goStage;
    Ref<Label> TXT_progress_count, TXT_remainTime;
    Ref<Figure> m_spine;
    /// By the gifts' places. Only the first ones say how many there are.
    std::vector<Ref<Image>> m_rewardImg;
    std::vector<Ref<Label>> m_rewardName, m_limitCount;
    /// In the order in which they come into sight.
    std::vector<Ref<Animator>> m_main_rewards;
    std::vector<Ref<SceneObject>> m_particles;
};
