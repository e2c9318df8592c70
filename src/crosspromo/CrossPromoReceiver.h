#pragma once
#include "crosspromo/data/Enums.h"
#include "engine/SceneObject.h"

/// Tells the cross-promotion how far the player has come in this game, and the player what he has completed.
/// `MrvSingletonManager` has the one there is.
class CrossPromoReceiver : public Component {
public:
    /// What the promotion server knows this game as.
    static constexpr int APP_ID = 18;
    static constexpr const char* CLIENT_VERSION = "1.0.1";
    static constexpr auto market = CrossPromotion::ANDROID_MARKET::GOOGLE;
    static CrossPromotion::DEPLOY deploy();
    static std::string DEVICE_ID();
    static std::optional<std::string> PLATFORM_ID();
    /// Starts the manager with all of these.
    static void InitManager(Callback<bool> inOnInit);

    /// A stage was won or lost. inPlayStage is the last one that the player has won.
    void OnStageEnd(int inPlayStage, int inPlayCount);

    /// The town puts itself here: alerts wait until it is shown.
    static inline Ref<SceneObject> WorldMap;
    /// Tells of all that is completed, one after the other, until the player has read them.
    static Routine Co_ShowXPromotionComplete();

protected:
    void OnStart() override;
    void OnFocus(bool inHasFocus) override;
    void OnDestroy() override;

private:
    void OnInitComplete(bool inIsSuccess);
    void OnRefreshedSession(bool /*inIsExistCompletePromo*/) {}
    void HandleOnShowCompletePopup(const std::vector<int>& /*inSuccessPromoIds*/);

    bool _isListening = false;
    RoutineHandle _showing;
};
