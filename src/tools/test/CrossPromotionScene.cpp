/*
 * Logs in to the messenger first, then sets up the cross promotion, and puts up the badge whenever
 * a session calls back. The badge is handed ShowPopup, and ShowBadge too, so that it can have
 * itself set up again. Each return to the app starts a further session through the same listeners.
 */
#include "app/startup/StartUp.h"
#include "crosspromo/CrossPromoReceiver.h"
#include "crosspromo/Manager.h"
#include "crosspromo/popup/Badge.h"
#include "crosspromo/popup/PopupCrossPromotion.h"
#include "engine/draw/Screen.h"
#include "social/platform/SNS.h"

namespace {
using CrossPromotion::Manager;

/// The scene "CrossPromotion": logs in, and is the host of the badge and the popup.
class CrossPromotionScene : public Component {
public:
    void Fields(FieldList& f) override { f("_badge", _badge)("_popup", _popup)("_panel", _panel); }

protected:
    void OnStart() override { StartRoutine(Co_LogIn()); }
    // The player may be back from another game.
    void OnFocus(bool inHasFocus) override
    {
        // Focus can arrive while Co_LogIn is still waiting; there is no session to start until the
        // manager is initialized.
        if (inHasFocus && Manager::IsInitialized())
            Manager::StartSession();
    }

private:
    Routine Co_LogIn()
    {
        StartUp::LoadLocalTables();
        SNS::SetPlatform(SNS::EPlatform::KAKAO);
        // A logout leads straight back to the login, so the scene isn't left without a user.
        SNS::Instance->OnLogout.Add(this, [] { SNS::Instance->Login(); });
        SNS::Instance->Initialize();
        co_await Until([] { return SNS::Instance->isLogin(); });
        CrossPromoReceiver::WorldMap = &sceneObject();
        CrossPromoReceiver::InitManager({this, &CrossPromotionScene::OnInit});
    }

    void OnInit(bool)
    {
        // Both listeners go in before StartSession, so that the first session already finds them.
        Manager::AddListener_ShowCompletePopup({this, &CrossPromotionScene::OnCompleted});
        Manager::AddListener_SessionCallback({this, [this](bool) { ShowBadge(); }});
        Manager::StartSession();
    }

    void OnCompleted(const std::vector<int>&)
    {
        // A completion that arrives while an earlier one is being shown is dropped, not queued.
        if (!_telling.IsRunning())
            _telling = StartRoutine(CrossPromoReceiver::Co_ShowXPromotionComplete());
    }

    void ShowBadge()
    {
        // Worked out at each showing, so a turned screen gets its own scale: 1.5 when wider than
        // high, otherwise 2.8, for a square one too.
        _badge->transform().SetLocalScale(Scale());
        _badge->sceneObject().SetActive(true);
        _badge->SetInfo({this, &CrossPromotionScene::ShowPopup}, {this, &CrossPromotionScene::ShowBadge},
                        Manager::GetValidSpecialOffer());
    }

    void ShowPopup()
    {
        _panel->SetLocalScale(Scale());
        _popup->sceneObject().SetActive(true);
        _popup->OnClose = {this, [this] { _popup->sceneObject().SetActive(false); }};
        _popup->SetInfo();
    }

    /// A canvas is as wide on an upright screen as on a wide one, so its units are smaller there.
    static float Scale() { return Screen::Width() > Screen::Height() ? 1.5f : 2.8f; }

    Ref<CrossPromotion::Badge> _badge;
    Ref<CrossPromotion::PopupCrossPromotion> _popup;
    Ref<RectTransform> _panel;
    RoutineHandle _telling;
};
COMPONENT(CrossPromotionScene);
} // namespace
