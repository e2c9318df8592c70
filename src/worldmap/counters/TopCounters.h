#pragma once
#include "events/rewards/CounterMessages.h"
#include "server/client/model/ServerModel.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/CountFrame.h"

class Animator;
class MRVBitmapFont;

// The counters of the top bar. Each keeps itself current. A message has one show another number for a while:
// rewards lie in the model before their icons have flown to the counter.
//
//     Publish(TopCoinUI::MessageUpdateCount{cash - reward});

/// A number in a frame that grows with it.
class TopCountUI : public CanvasDepthChanger {
public:
    void Fields(FieldList& f) override;

protected:
    void ShowCount(int inCount, CountFrame inFrame);
    void Swell();

private:
    Ref<MRVBitmapFont> _txtCount;
    Ref<Animator> _anim;
    Ref<RectTransform> _parent;
};

/// The player's cash.
class TopCoinUI : public TopCountUI {
public:
    using MessageUpdateCount = MessageCashCount;
    /// What the player has; what the message says.
    void SetCoinCount();
    void SetCoinCount(const MessageUpdateCount& inMessage);
    void ReceiveEvent(ServerModel::EEventListenerKey inKey);
    /// Leads to the shop.
    void OnClick();
    void Methods(MethodList& m) override { m("OnClick", &TopCoinUI::OnClick); }

protected:
    void OnStart() override;

private:
    void ShowCoins(int inCount, bool inIsHeard);

    int _coinCount = 0;
};

/// The stars, which pay for what is restored.
class TopNormalJuiceUI : public TopCountUI {
public:
    struct MessageUpdateCount {
        int Count = 0;
        bool isPlayAnim = false;
    };
    /// What the player has; what the message says.
    void SetJuiceCount();
    void SetJuiceCount(const MessageUpdateCount& inMessage);
    void ReceiveEvent(ServerModel::EEventListenerKey inKey);

protected:
    void OnStart() override;
};

/// The hearts, and the time until the next one or until the end of infinite hearts.
class TopHeartUI : public CanvasDepthChanger {
public:
    using MessageUpdateCount = MessageHeartCount;
    /// A count of the heart clock; what the message says.
    void ResetHeart(int inCount);
    void SetHeartCount(const MessageUpdateCount& inMessage);
    /// Infinite hearts may have begun or ended.
    void OnInfinityHeartCheckerCallback();
    void SetInfinityHeartIconEnable(bool inIsOn);
    void SetInfinityHeartLeftTime(TimeSpan inLeft);
    /// Leads to the shop.
    void OnClick();
    void Methods(MethodList& m) override { m("OnClick", &TopHeartUI::OnClick); }
    void Fields(FieldList& f) override;

protected:
    void OnStart() override;
    void OnShow() override;

private:
    void OnClockChanged();
    void ShowNextHeart(int inSeconds);
    Routine Co_CountInfinityDown();

    Ref<MRVBitmapFont> _textHeartCount, _textLeftTime;
    Ref<Animator> _anim;
    /// The plain one, and that of infinite hearts.
    std::vector<Ref<SceneObject>> _heartIcons;
    RoutineHandle _infinityHeartTimer;
    /// What the heart clock said last. What a message has written stays until it says something else.
    int _clockCount = -1, _clockSeconds = -1;
};
