#pragma once
#include "base/DateTime.h"
#include "engine/Component.h"
#include "foundation/lifetimes/BaseController.h"

class IDailyUpdatable {
public:
    /// By the device's clock. On the first day of a month only `OnNewMonth` is called.
    virtual void OnNewDay() = 0;
    virtual void OnNewMonth() = 0;
};

class IUpdatablePerSecond {
public:
    virtual void OnNewSecond() = 0;
};

/// Keeps the controllers that watch over the game from outside any scene, and tells each, in the order in
/// which they came, the events whose interface it has. The start-up fills it anew at each pass.
///
///     if (const auto events = AppControllers::Instance().Get<EventController>()) …
///     co_await AppControllers::Instance().Co_EnteredLobby();
class AppControllers : public Component {
public:
    enum class ESituation { UNKNOWN, ENTERED_LOBBY, LEFT_LOBBY, START_GAME, FAILED_GAME, CLEARED_GAME };
    using Controller = std::shared_ptr<IController>;

    static AppControllers& Instance();

    /// False when there is one of its id already.
    bool Register(const Controller& inController);
    void Register(const std::vector<Controller>& inControllers);
    void Unregister(const IController& inController);
    void Clear();
    /// None when there is none: in a stage that was started without the title.
    template <class T> Ref<T> Get() const { return dynamic_cast<T*>(Find(TypeName<T>()).get()); }

    void DispatchSituation(ESituation inSituation);
    // The same, with a moment for the controllers to act on it.
    Routine Co_EnteredLobby() { return Co_Dispatch(ESituation::ENTERED_LOBBY, 0.5f); }
    Routine Co_LeftLobby() { return Co_Dispatch(ESituation::LEFT_LOBBY, ONE_FRAME); }
    Routine Co_StartGame() { return Co_Dispatch(ESituation::START_GAME, ONE_FRAME); }
    Routine Co_FailedGame() { return Co_Dispatch(ESituation::FAILED_GAME, 0.5f); }
    Routine Co_ClearGame() { return Co_Dispatch(ESituation::CLEARED_GAME, 0.5f); }

    /// What happens once a second, with the time on the device's clock.
    void Tick(DateTime inNow);

protected:
    void OnUpdate() override;
    void OnFocus(bool inHasFocus) override;

private:
    static constexpr float ONE_FRAME = 0;

    Controller Find(const std::string& inId) const;
    Routine Co_Dispatch(ESituation inSituation, float inSeconds);
    template <class I, class... Args> void Tell(void (I::*inEvent)(Args...), Args... inArgs) const;

    std::vector<Controller> _list;
    float _focusLeaveTime = 0, _elapsedTime = 0;
    DateTime _latestDateTime = DateTime::Now();
};
